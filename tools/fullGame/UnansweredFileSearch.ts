import { create } from '@bufbuild/protobuf';
import { engine } from '#engine/Engine';
import { registerLazyClasses } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { EnRewardType, RewardItemSchema } from '#schema/pb';
import type { HeadlessGame } from './HeadlessGame';
import { openButtons } from './readScreen';
import { WindowOpener } from './WindowOpener';

/** Seconds until the player must be able to continue. */
const DOWNLOAD_TIMEOUT_SECONDS = 40;
/** Seconds until a window or page starts to open after a tap, and seconds until it is open. */
const [START_SECONDS, OPEN_TIMEOUT_SECONDS] = [4, 20];
const [MAX_OPEN_TRIES, MAX_STEPS_HOME] = [4, 5];

const DIAMONDS = create(RewardItemSchema, { type: EnRewardType.REWARD_TYPE_DIAMOND, amount: 5 });
/** Windows that the test opens by code, without a tap. */
const AUTOMATIC_WINDOWS: Readonly<Record<string, () => void>> = {
  up_level_view: () => Entry.getController('UpLevelViewController')?.showViewBySelf(),
  reward_view: () => Entry.getController('RewardViewController')?.showRewardView(undefined, [DIAMONDS]),
};
/** Buttons that the player taps to open each page or window. */
const BUTTONS: Readonly<Record<string, readonly string[]>> = {
  card_view: ['item_card'],
  tab_rank_view: ['item_rank'],
  board_view: ['item_board'],
  // These buttons buy a piece of furniture in the room.
  room_view: ['build_btn', 'enter_btn'],
  chapter_map_view: ['tour_btn'],
  store_view: ['store'],
  // Visited last, because the player stays in the cup afterwards.
  cup_tab_view: ['item_cup', 'initiate_btn'],
};
const HOME_BUTTON = /\/(back|back_btn|item_room)$/;
/** Views in which a tap on any point may be enough to continue. */
const TAP_ANYWHERE = /\/(tutorial_view|reward_view)\//;
/** Tabs and masks. Alone, they don't prove that the player can continue. */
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

/**
 * Opens pages and windows while one of the requested files does not arrive. The player must still be able to continue.
 */
export class UnansweredFileSearch {
  readonly faults: string[] = [];
  /** Number of pages and windows in which the request for a file got no answer. */
  affectedPlaces = 0;
  private readonly windows: WindowOpener;

  /** `game` must be open already. */
  constructor(private readonly game: HeadlessGame) {
    this.windows = new WindowOpener(game);
  }

  /**
   * Opens the pages and windows one after another. `chooseFile` receives the index of each, and returns the index of
   * the requested file that gets no answer.
   */
  async visitAll(chooseFile: (place: number) => number): Promise<void> {
    const { game } = this;
    const places = [...Object.keys(AUTOMATIC_WINDOWS), ...Object.keys(BUTTONS)];
    for (const [index, place] of places.entries()) {
      this.loadScriptsAsFiles();
      const files: string[] = [];
      const unansweredIndex = chooseFile(index);
      game.isUnanswered = (url) => {
        if (!files.includes(url)) files.push(url);
        return files.indexOf(url) === unansweredIndex;
      };
      await this.goHome();
      await this.open(place);
      await this.until(DOWNLOAD_TIMEOUT_SECONDS, () => this.canContinue);
      if (!this.canContinue)
        this.faults.push(`The player can't continue in ${place} if "${files[unansweredIndex]}" gets no answer`);
      if (files.length > unansweredIndex) this.affectedPlaces++;
      game.isUnanswered = () => false;
      // Tries several times, because an automatic window may cover the button.
      for (let times = 0; times < MAX_OPEN_TRIES && !isOpen(place); times++) {
        await this.goHome();
        await this.open(place);
        await this.until(OPEN_TIMEOUT_SECONDS, () => isOpen(place));
      }
      if (!isOpen(place)) this.faults.push(`${place} does not open after that`);
    }
  }

  private get canContinue(): boolean {
    const top = engine.touches.topNodeAt(this.game.emptyPoint)?.path ?? '';
    return TAP_ANYWHERE.test(top) || openButtons().some(({ path }) => !UNUSABLE_BUTTONS.test(path));
  }

  private async open(place: string): Promise<void> {
    AUTOMATIC_WINDOWS[place]?.();
    for (const name of BUTTONS[place] ?? []) {
      const button = openButtons().find((each) => each.name === name);
      if (button) await this.game.tap(button);
      await this.game.wait(START_SECONDS);
    }
    await this.game.wait(START_SECONDS);
  }

  private async goHome(): Promise<void> {
    await this.windows.close();
    for (let steps = 0; steps < MAX_STEPS_HOME && !openButtons().some(({ name }) => name === 'build_btn'); steps++) {
      const way = openButtons().find(({ path }) => HOME_BUTTON.test(path));
      // If a character is speaking, a tap continues the dialog.
      await this.game.tap(way ?? this.game.emptyPoint);
      await this.game.wait(2 * START_SECONDS);
      await this.windows.close();
    }
  }

  private async until(seconds: number, isDone: () => boolean): Promise<void> {
    for (const end = this.game.playedSeconds + seconds; !isDone() && this.game.playedSeconds < end; ) {
      await this.game.wait(1);
    }
  }

  /** Lets the code of views load through `requestFile`, because a browser also downloads it as files. */
  private loadScriptsAsFiles(): void {
    const scripts = Object.entries(views).map(([path, load]) => {
      const name = path.replace(/.*\/|\.ts$/g, '');
      return [name, () => this.game.requestFile(`${name}.js`).then(load)];
    });
    registerLazyClasses(Object.fromEntries(scripts));
  }
}
