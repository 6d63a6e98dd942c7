import { create } from '@bufbuild/protobuf';
import { engine } from '#engine/Engine';
import { Entry } from '#framework/Entry';
import { registerLazyClasses } from '#framework/registry';
import { EnRewardType, RewardItemSchema } from '#schema/pb';
import type { HeadlessGame } from './HeadlessGame';
import { openButtons } from './readScreen';
import { WindowOpener } from './WindowOpener';

/** Seconds behind a curtain or a mask in which a file is asked for again, before the player hears that it does not come. */
const DOWNLOAD_TIMEOUT_SECONDS = 40;
/** Seconds until what was touched has begun to open, and until it is there. */
const [START_SECONDS, OPEN_TIMEOUT_SECONDS] = [4, 20];
/** So often he tries again, and steps back until he is at home. */
const [MAX_OPEN_TRIES, MAX_STEPS_HOME] = [4, 5];

const DIAMONDS = create(RewardItemSchema, { type: EnRewardType.REWARD_TYPE_DIAMOND, amount: 5 });
/** What opens by itself. */
const AUTOMATIC_WINDOWS: Readonly<Record<string, () => void>> = {
  up_level_view: () => Entry.getController('UpLevelViewController')?.showViewBySelf(),
  reward_view: () => Entry.getController('RewardViewController')?.showRewardView(undefined, [DIAMONDS]),
};
/** What the player touches on his way, by the page or window that it leads to. */
const BUTTONS: Readonly<Record<string, readonly string[]>> = {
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
const HOME_BUTTON = /\/(back|back_btn|item_room)$/;
/** A tap anywhere leads on. */
const TAP_ANYWHERE = /\/(tutorial_view|reward_view)\//;
/** They lie over the curtain, or keep fingers off. */
const UNUSABLE_BUTTONS = /\/(tab_bar|mask_layer)\//;

const views = import.meta.glob('../../src/**/*View.ts');

function isOpen(name: string): boolean {
  let found = false;
  engine.root.walk((node) => {
    found ||= node.active && node.name === name;
    return node.active && !found;
  });
  return found;
}

/** Goes everywhere, and in each place there is a file that is never answered. */
export class UnansweredFileSearch {
  readonly faults: string[] = [];
  /** Places that have asked for enough files. */
  affectedPlaces = 0;
  private readonly windows: WindowOpener;

  /** On an open page. */
  constructor(private readonly session: HeadlessGame) {
    this.windows = new WindowOpener(session);
  }

  /** Which file of a place stays away: the first, the second... */
  async visitAll(chooseFile: (place: number) => number): Promise<void> {
    const { session } = this;
    const places = [...Object.keys(AUTOMATIC_WINDOWS), ...Object.keys(BUTTONS)];
    for (const [index, place] of places.entries()) {
      this.loadScriptsAsFiles();
      const files: string[] = [];
      const unansweredIndex = chooseFile(index);
      session.isUnanswered = (url) => {
        if (!files.includes(url)) files.push(url);
        return files.indexOf(url) === unansweredIndex;
      };
      await this.goHome();
      await this.open(place);
      await this.until(DOWNLOAD_TIMEOUT_SECONDS, () => this.canContinue);
      if (!this.canContinue)
        this.faults.push(`${place} keeps its player when "${files[unansweredIndex]}" does not come`);
      if (files.length > unansweredIndex) this.affectedPlaces++;
      session.isUnanswered = () => false;
      // What opens by itself may be in his way.
      for (let times = 0; times < MAX_OPEN_TRIES && !isOpen(place); times++) {
        await this.goHome();
        await this.open(place);
        await this.until(OPEN_TIMEOUT_SECONDS, () => isOpen(place));
      }
      if (!isOpen(place)) this.faults.push(`${place} does not open afterwards`);
    }
  }

  private get canContinue(): boolean {
    const top = engine.touches.top(this.session.emptyPoint)?.path ?? '';
    return TAP_ANYWHERE.test(top) || openButtons().some(({ path }) => !UNUSABLE_BUTTONS.test(path));
  }

  private async open(place: string): Promise<void> {
    AUTOMATIC_WINDOWS[place]?.();
    for (const name of BUTTONS[place] ?? []) {
      const button = openButtons().find((each) => each.name === name);
      if (button) await this.session.tap(button);
      await this.session.wait(START_SECONDS);
    }
    await this.session.wait(START_SECONDS);
  }

  private async goHome(): Promise<void> {
    await this.windows.close();
    for (let steps = 0; steps < MAX_STEPS_HOME && !openButtons().some(({ name }) => name === 'build_btn'); steps++) {
      const way = openButtons().find(({ path }) => HOME_BUTTON.test(path));
      // Whoever speaks wants to be heard first.
      await this.session.tap(way ?? this.session.emptyPoint);
      await this.session.wait(2 * START_SECONDS);
      await this.windows.close();
    }
  }

  private async until(seconds: number, isDone: () => boolean): Promise<void> {
    for (const end = this.session.playedSeconds + seconds; !isDone() && this.session.playedSeconds < end; ) {
      await this.session.wait(1);
    }
  }

  /** In a browser they are files like any other. */
  private loadScriptsAsFiles(): void {
    const scripts = Object.entries(views).map(([path, load]) => {
      const name = path.replace(/.*\/|\.ts$/g, '');
      return [name, () => this.session.requestFile(`${name}.js`).then(load)];
    });
    registerLazyClasses(Object.fromEntries(scripts));
  }
}
