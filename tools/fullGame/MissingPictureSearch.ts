import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import type { HeadlessGame } from './HeadlessGame';
import { PlayingBot } from './PlayingBot';
import { openButtons } from './readScreen';
import { WindowOpener } from './WindowOpener';

/** Counts of the nodes with the same path: `full` nodes show a picture or a skeleton, and `empty` nodes show none. */
interface PictureCounts {
  readonly full: number;
  readonly empty: number;
}
type PicturesByPath = ReadonlyMap<string, PictureCounts>;
/** Picture counts of each page and window, by its name. */
export type PicturesByPlace = ReadonlyMap<string, PicturesByPath>;

/** Pages, and the tab that opens each of them. */
const TAB_PAGES = [
  ['card_view', 'item_card'],
  ['tab_rank_view', 'item_rank'],
  ['board_view', 'item_board'],
] as const;
/** Nodes that may differ between two visits, such as hints and moving items. */
const IGNORED_NODES = /\/(flying|hand|selected|game_item_info_view|prompt|sale|done|task_complete)(\/|$)/;
/** Cells of the order bar. Those outside of its visible part are inactive, but are checked, too. */
const ORDER_CELL = /\/task_view\/scrollview\/view\/content\/[^/]+$/;
const STORY_BUTTON = /^(break_into|next|quilt|sofa|start_new_life)_btn$/;
/** Tutorial steps that start in the first room and on the first board. */
const [FIRST_ROOM_STEP, FIRST_BOARD_STEP] = ['210001', '210003'];
const NO_PICTURES: PictureCounts = { full: 0, empty: 0 };
/** Seconds until a page or window is completely open. */
const SETTLE_SECONDS = 3;
/** Seconds until all pictures must be loaded. */
const LOAD_TIMEOUT_SECONDS = 60;
/** Maximum number of tries to open a window, and of actions until a page or tutorial step appears. */
const [MAX_OPEN_TRIES, MAX_STEPS] = [5, 200];

/** Visits the pages and windows of the game, and lists pictures that are missing compared to an earlier visit. */
export class MissingPictureSearch {
  readonly places = new Map<string, PicturesByPath>();
  readonly missing: string[] = [];

  constructor(
    private readonly game: HeadlessGame,
    private readonly expected?: PicturesByPlace,
  ) {}

  /** Starts the game. If the start fails, presses the retry button. */
  private async open(): Promise<void> {
    await this.game.open(() => openButtons().find(({ path }) => path.includes('start_failure')));
  }

  /** Checks the room, the pages in `TAB_PAGES`, and windows that open without data. */
  async visitAll(): Promise<void> {
    await this.open();
    const windows = new WindowOpener(this.game);
    await windows.close();
    await this.checkPictures('home');
    for (const [page, button] of TAB_PAGES) {
      await this.goTo(page, button, windows);
      await windows.close();
      await this.checkPictures(page);
    }
    for (const name of windows.all.keys()) await this.checkWindow(windows, name);
  }

  /** Plays the opening story and the tutorial until the first board, and checks the first room and the board. */
  async visitFirstScreens(): Promise<void> {
    await this.open();
    const { game } = this;
    await this.repeatUntilStep(FIRST_ROOM_STEP, async () => {
      const next = openButtons().find(({ name }) => STORY_BUTTON.test(name));
      if (next) await game.tap(next);
      await game.wait(0.5);
    });
    await this.checkPictures('the first room');
    const player = new PlayingBot(game);
    await this.repeatUntilStep(FIRST_BOARD_STEP, () => player.act());
    await this.checkPictures('the first board');
  }

  /** Taps the tab until its page is open. If the tab is covered, closes the windows above it. */
  private async goTo(page: string, button: string, windows: WindowOpener): Promise<void> {
    const isThere = () => openButtons().some(({ path }) => path.includes(`/${page}/`));
    for (let taps = 0; taps < MAX_STEPS && !isThere(); taps++) {
      const tab = openButtons().find(({ name }) => name === button);
      if (tab) await this.game.tap(tab);
      else await windows.close();
      await this.game.wait(SETTLE_SECONDS);
    }
  }

  private async repeatUntilStep(guide: string, step: () => Promise<void>): Promise<void> {
    for (let steps = 0; (await this.game.readScreen()).guide !== guide; steps++) {
      if (steps === MAX_STEPS) throw new Error(`The tutorial step ${guide} did not start within ${MAX_STEPS} steps.`);
      await step();
    }
  }

  private async checkWindow(windows: WindowOpener, name: string): Promise<void> {
    if (this.expected && !this.expected.has(name)) return;
    for (let tap = 0; tap < MAX_OPEN_TRIES; tap++) {
      if (!(await windows.open(name))) continue;
      const view = windows.all.get(name)?.getView();
      if (view?.isValid()) await this.checkPictures(name, view.boundNode);
      await windows.close();
      return;
    }
    if (this.expected) this.missing.push(`${name} does not open`);
  }

  private async checkPictures(place: string, root = engine.root): Promise<void> {
    const { game } = this;
    const expectedHere = this.expected?.get(place);
    if (!expectedHere) {
      await game.wait(SETTLE_SECONDS);
      // Some windows close by themselves.
      if (root.isValid) this.places.set(place, countPictures(root));
      return;
    }
    const readMissing = () => (root.isValid ? findMissing(countPictures(root), expectedHere) : []);
    for (const end = game.playedSeconds + LOAD_TIMEOUT_SECONDS; readMissing().length && game.playedSeconds < end; )
      await game.wait(1);
    this.missing.push(...readMissing().map((path) => `${place}: ${path}`));
  }
}

function countPictures(root: Node): PicturesByPath {
  const shown = new Map<string, PictureCounts>();
  root.walk((node) => {
    if (!node.active && !ORDER_CELL.test(node.path)) return false;
    const [sprite, skeleton] = [node.getComponent(Sprite), node.getComponent(Skeleton)];
    if ((!sprite && !skeleton) || IGNORED_NODES.test(node.path)) return true;
    const page = sprite?.spriteFrame?.page;
    // Starts the download, as the renderer would do.
    if (page && !page.image) void page.fetch?.();
    const { full, empty } = shown.get(node.path) ?? NO_PICTURES;
    const isFull = page?.image || skeleton?.data;
    shown.set(node.path, isFull ? { full: full + 1, empty } : { full, empty: empty + 1 });
    return true;
  });
  return shown;
}

/**
 * Returns the paths at which pictures are missing compared to `expectedHere`. A list may have fewer cells than before.
 */
const findMissing = (shown: PicturesByPath, expectedHere: PicturesByPath): string[] =>
  [...expectedHere].flatMap(([path, before]) => {
    const now = shown.get(path) ?? NO_PICTURES;
    const isComplete = now.full >= (before.empty ? before.full : Math.min(1, before.full)) && now.empty <= before.empty;
    return isComplete
      ? []
      : [`${path} (${now.full} full and ${now.empty} empty, not ${before.full} and ${before.empty})`];
  });
