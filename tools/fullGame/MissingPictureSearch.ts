import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import type { HeadlessGame } from './HeadlessGame';
import { PlayingBot } from './PlayingBot';
import { openButtons } from './readScreen';
import { WindowOpener } from './WindowOpener';

/** How many nodes of one path show a picture or a figure, and how many could and do not. */
interface PictureCounts {
  readonly full: number;
  readonly empty: number;
}
type PicturesByPath = ReadonlyMap<string, PictureCounts>;
/** By place. */
export type PicturesByPlace = ReadonlyMap<string, PicturesByPath>;

/** The pages behind the tabs, one after another, and what leads there from the one before. */
const TAB_PAGES = [
  ['card_view', 'item_card'],
  ['tab_rank_view', 'item_rank'],
  ['board_view', 'item_board'],
] as const;
/** Hints, what is on its way to somewhere, what depends on the thing that was touched last, and marks of the hour. */
const IGNORED_NODES = /\/(flying|hand|selected|game_item_info_view|prompt|sale|done|task_complete)(\/|$)/;
/** The row of orders hides those that have rolled out of its window. */
const ORDER_CELL = /\/task_view\/scrollview\/view\/content\/[^/]+$/;
/** What the opening story wants to be tapped. */
const STORY_BUTTON = /^(break_into|next|quilt|sofa|start_new_life)_btn$/;
/** The newcomer's guide, at home and on the board. */
const [FIRST_ROOM_STEP, FIRST_BOARD_STEP] = ['210001', '210003'];
const NO_PICTURES: PictureCounts = { full: 0, empty: 0 };
/** Seconds until a place stands. */
const SETTLE_SECONDS = 3;
/** Seconds in which whatever failed has come. */
const LOAD_TIMEOUT_SECONDS = 60;
/** So often somebody taps what does not open, and goes on through what he is shown. */
const [MAX_OPEN_TRIES, MAX_STEPS] = [5, 200];

/** Goes through the game, and tells which pictures are missing that a former walk has found there. */
export class MissingPictureSearch {
  readonly places = new Map<string, PicturesByPath>();
  readonly missing: string[] = [];

  constructor(
    private readonly session: HeadlessGame,
    private readonly expected?: PicturesByPlace,
  ) {}

  /** A start that cannot go on offers another try. */
  private async open(): Promise<void> {
    await this.session.open(() => openButtons().find(({ path }) => path.includes('start_failure')));
  }

  /** Home, the pages behind the tabs, and every window that needs not be told what it is about. */
  async visitAll(): Promise<void> {
    await this.open();
    const windows = new WindowOpener(this.session);
    await windows.close();
    await this.checkPictures('home');
    for (const [page, button] of TAB_PAGES) {
      await this.goTo(page, button, windows);
      await windows.close();
      await this.checkPictures(page);
    }
    for (const name of windows.all.keys()) await this.checkWindow(windows, name);
  }

  /** The opening story, the first room, the first things to merge. */
  async visitFirstScreens(): Promise<void> {
    await this.open();
    const { session } = this;
    await this.repeatUntilStep(FIRST_ROOM_STEP, async () => {
      const next = openButtons().find(({ name }) => STORY_BUTTON.test(name));
      if (next) await session.tap(next);
      await session.wait(0.5);
    });
    await this.checkPictures('the first room');
    const player = new PlayingBot(session);
    await this.repeatUntilStep(FIRST_BOARD_STEP, () => player.act());
    await this.checkPictures('the first board');
  }

  /** A page that does not come comes with another tap; what has opened by itself where he stayed is closed before. */
  private async goTo(page: string, button: string, windows: WindowOpener): Promise<void> {
    const isThere = () => openButtons().some(({ path }) => path.includes(`/${page}/`));
    for (let taps = 0; taps < MAX_STEPS && !isThere(); taps++) {
      const tab = openButtons().find(({ name }) => name === button);
      if (tab) await this.session.tap(tab);
      else await windows.close();
      await this.session.wait(SETTLE_SECONDS);
    }
  }

  private async repeatUntilStep(guide: string, step: () => Promise<void>): Promise<void> {
    for (let steps = 0; (await this.session.readScreen()).guide !== guide; steps++) {
      if (steps === MAX_STEPS) throw new Error(`The guide ${guide} does not come.`);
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
    const { session } = this;
    const expectedHere = this.expected?.get(place);
    if (!expectedHere) {
      await session.wait(SETTLE_SECONDS);
      // Some close by themselves.
      if (root.isValid) this.places.set(place, countPictures(root));
      return;
    }
    const readMissing = () => (root.isValid ? findMissing(countPictures(root), expectedHere) : []);
    for (
      const end = session.playedSeconds + LOAD_TIMEOUT_SECONDS;
      readMissing().length && session.playedSeconds < end;
    )
      await session.wait(1);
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
    // As the renderer would.
    if (page && !page.image) void page.fetch?.();
    const { full, empty } = shown.get(node.path) ?? NO_PICTURES;
    const isFull = page?.image || skeleton?.data;
    shown.set(node.path, isFull ? { full: full + 1, empty } : { full, empty: empty + 1 });
    return true;
  });
  return shown;
}

/** Lists roll, and show more or fewer of their cells: all of these that were full must be so again. */
const findMissing = (shown: PicturesByPath, expectedHere: PicturesByPath): string[] =>
  [...expectedHere].flatMap(([path, before]) => {
    const now = shown.get(path) ?? NO_PICTURES;
    const isComplete = now.full >= (before.empty ? before.full : Math.min(1, before.full)) && now.empty <= before.empty;
    return isComplete
      ? []
      : [`${path} (${now.full} full and ${now.empty} empty, not ${before.full} and ${before.empty})`];
  });
