import { create } from '@bufbuild/protobuf';
import { engine } from '#engine/Engine';
import { Entry } from '#framework/Entry';
import { registerLazyClasses } from '#framework/registry';
import { EnRewardType, RewardItemSchema } from '#schema/pb';
import type { Session } from './HeadlessGame';
import { openButtons } from './readScreen';
import { Windows } from './WindowOpener';

/** Seconds behind a curtain or a mask in which a file is asked for again, before the player hears that it does not come. */
const PATIENCE = 40;
/** Seconds until what was touched has begun to open, and until it is there. */
const [GLANCE, OPENING] = [4, 20];
/** So often he tries again, and steps back until he is at home. */
const [TIMES, STEPS] = [4, 5];

const DIAMONDS = create(RewardItemSchema, { type: EnRewardType.REWARD_TYPE_DIAMOND, amount: 5 });
/** What opens by itself. */
const GIVEN: Readonly<Record<string, () => void>> = {
  up_level_view: () => Entry.getController('UpLevelViewController')?.showViewBySelf(),
  reward_view: () => Entry.getController('RewardViewController')?.showRewardView(undefined, [DIAMONDS]),
};
/** What the player touches on his way, by the page or window that it leads to. */
const WAYS: Readonly<Record<string, readonly string[]>> = {
  card_view: ['item_card'],
  tab_rank_view: ['item_rank'],
  board_view: ['item_board'],
  // With one more piece of furniture.
  room_view: ['build_btn', 'enter_btn'],
  chapter_map_view: ['tour_btn'],
  store_view: ['store'],
  // He stays there.
  cup_tab_view: ['item_cup', 'initiate_btn'],
};
const HOMEWARD = /\/(back|back_btn|item_room)$/;
/** A tap anywhere leads on. */
const LISTENS = /\/(tutorial_view|reward_view)\//;
/** They lie over the curtain, or keep fingers off. */
const NO_WAY_OUT = /\/(tab_bar|mask_layer)\//;

const views = import.meta.glob('../../src/**/*View.ts');

function isThere(name: string): boolean {
  let found = false;
  engine.root.walk((node) => {
    found ||= node.active && node.name === name;
    return node.active && !found;
  });
  return found;
}

/** Goes everywhere, and in each place there is a file that is never answered. */
export class Waiter {
  readonly faults: string[] = [];
  /** Places that have asked for enough files. */
  waited = 0;
  private readonly windows: Windows;

  /** On an open page. */
  constructor(private readonly session: Session) {
    this.windows = new Windows(session);
  }

  /** Which file of a place stays away: the first, the second... */
  async goRound(choose: (place: number) => number): Promise<void> {
    const { session } = this;
    const places = [...Object.keys(GIVEN), ...Object.keys(WAYS)];
    for (const [index, place] of places.entries()) {
      this.slowScripts();
      const files: string[] = [];
      const silent = choose(index);
      session.isSilent = (url) => {
        if (!files.includes(url)) files.push(url);
        return files.indexOf(url) === silent;
      };
      await this.goHome();
      await this.go(place);
      await this.until(PATIENCE, () => this.isFree);
      if (!this.isFree) this.faults.push(`${place} keeps its player when "${files[silent]}" does not come`);
      if (files.length > silent) this.waited++;
      session.isSilent = () => false;
      // What opens by itself may be in his way.
      for (let times = 0; times < TIMES && !isThere(place); times++) {
        await this.goHome();
        await this.go(place);
        await this.until(OPENING, () => isThere(place));
      }
      if (!isThere(place)) this.faults.push(`${place} does not open afterwards`);
    }
  }

  private get isFree(): boolean {
    const top = engine.touches.top(this.session.aside)?.path ?? '';
    return LISTENS.test(top) || openButtons().some(({ path }) => !NO_WAY_OUT.test(path));
  }

  private async go(place: string): Promise<void> {
    GIVEN[place]?.();
    for (const name of WAYS[place] ?? []) {
      const button = openButtons().find((each) => each.name === name);
      if (button) await this.session.tap(button);
      await this.session.wait(GLANCE);
    }
    await this.session.wait(GLANCE);
  }

  private async goHome(): Promise<void> {
    await this.windows.close();
    for (let steps = 0; steps < STEPS && !openButtons().some(({ name }) => name === 'build_btn'); steps++) {
      const way = openButtons().find(({ path }) => HOMEWARD.test(path));
      // Whoever speaks wants to be heard first.
      await this.session.tap(way ?? this.session.aside);
      await this.session.wait(2 * GLANCE);
      await this.windows.close();
    }
  }

  private async until(seconds: number, isDone: () => boolean): Promise<void> {
    for (const end = this.session.played + seconds; !isDone() && this.session.played < end; ) {
      await this.session.wait(1);
    }
  }

  /** In a browser they are files like any other. */
  private slowScripts(): void {
    const scripts = Object.entries(views).map(([path, load]) => {
      const name = path.replace(/.*\/|\.ts$/g, '');
      return [name, () => this.session.reach(`${name}.js`).then(load)];
    });
    registerLazyClasses(Object.fromEntries(scripts));
  }
}
