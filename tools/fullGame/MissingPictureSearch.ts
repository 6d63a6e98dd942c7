import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import type { Session } from './HeadlessGame';
import { Evening } from './PlayingBot';
import { openButtons } from './readScreen';
import { Windows } from './WindowOpener';

/** How many nodes of one path show a picture or a figure, and how many could and do not. */
interface Nodes {
  readonly full: number;
  readonly empty: number;
}
type Shown = ReadonlyMap<string, Nodes>;
/** By place. */
export type Gallery = ReadonlyMap<string, Shown>;

/** The pages behind the tabs, one after another, and what leads there from the one before. */
const PAGES = [
  ['card_view', 'item_card'],
  ['tab_rank_view', 'item_rank'],
  ['board_view', 'item_board'],
] as const;
/** Hints, what is on its way to somewhere, what depends on the thing that was touched last, and marks of the hour. */
const FLEETING = /\/(flying|hand|selected|game_item_info_view|prompt|sale|done|task_complete)(\/|$)/;
/** The row of orders hides those that have rolled out of its window. */
const ORDER = /\/task_view\/scrollview\/view\/content\/[^/]+$/;
/** What the opening story wants to be tapped. */
const STORY = /^(break_into|next|quilt|sofa|start_new_life)_btn$/;
/** The newcomer's guide, at home and on the board. */
const [GREETING, MERGING] = ['210001', '210003'];
const NONE: Nodes = { full: 0, empty: 0 };
/** Seconds until a place stands. */
const SETTLED = 3;
/** Seconds in which whatever failed has come. */
const PATIENCE = 60;
/** So often somebody taps what does not open, and goes on through what he is shown. */
const [TAPS, STEPS] = [5, 200];

/** Goes through the game, and tells which pictures are missing that a former walk has found there. */
export class Pictures {
  readonly places = new Map<string, Shown>();
  readonly missing: string[] = [];

  constructor(
    private readonly session: Session,
    private readonly former?: Gallery,
  ) {}

  /** A start that cannot go on offers another try. */
  private async open(): Promise<void> {
    await this.session.open(() => openButtons().find(({ path }) => path.includes('start_failure')));
  }

  /** Home, the pages behind the tabs, and every window that needs not be told what it is about. */
  async visitAll(): Promise<void> {
    await this.open();
    const windows = new Windows(this.session);
    await windows.close();
    await this.see('home');
    for (const [page, button] of PAGES) {
      await this.goTo(page, button, windows);
      await windows.close();
      await this.see(page);
    }
    for (const name of windows.all.keys()) await this.seeWindow(windows, name);
  }

  /** The opening story, the first room, the first things to merge. */
  async beginAnew(): Promise<void> {
    await this.open();
    const { session } = this;
    await this.goOnTo(GREETING, async () => {
      const next = openButtons().find(({ name }) => STORY.test(name));
      if (next) await session.tap(next);
      await session.wait(0.5);
    });
    await this.see('the first room');
    const player = new Evening(session);
    await this.goOnTo(MERGING, () => player.act());
    await this.see('the first board');
  }

  /** A page that does not come comes with another tap; what has opened by itself where he stayed is closed before. */
  private async goTo(page: string, button: string, windows: Windows): Promise<void> {
    const isThere = () => openButtons().some(({ path }) => path.includes(`/${page}/`));
    for (let taps = 0; taps < STEPS && !isThere(); taps++) {
      const tab = openButtons().find(({ name }) => name === button);
      if (tab) await this.session.tap(tab);
      else await windows.close();
      await this.session.wait(SETTLED);
    }
  }

  private async goOnTo(guide: string, step: () => Promise<void>): Promise<void> {
    for (let steps = 0; (await this.session.look()).guide !== guide; steps++) {
      if (steps === STEPS) throw new Error(`The guide ${guide} does not come.`);
      await step();
    }
  }

  private async seeWindow(windows: Windows, name: string): Promise<void> {
    if (this.former && !this.former.has(name)) return;
    for (let tap = 0; tap < TAPS; tap++) {
      if (!(await windows.open(name))) continue;
      const view = windows.all.get(name)?.getView();
      if (view?.isValid()) await this.see(name, view.boundNode);
      await windows.close();
      return;
    }
    if (this.former) this.missing.push(`${name} does not open`);
  }

  private async see(place: string, ground = engine.root): Promise<void> {
    const { session } = this;
    const known = this.former?.get(place);
    if (!known) {
      await session.wait(SETTLED);
      // Some close by themselves.
      if (ground.isValid) this.places.set(place, shownOn(ground));
      return;
    }
    const lacking = () => (ground.isValid ? lacks(shownOn(ground), known) : []);
    for (const end = session.played + PATIENCE; lacking().length && session.played < end; ) await session.wait(1);
    this.missing.push(...lacking().map((path) => `${place}: ${path}`));
  }
}

function shownOn(ground: Node): Shown {
  const shown = new Map<string, Nodes>();
  ground.walk((node) => {
    if (!node.active && !ORDER.test(node.path)) return false;
    const [sprite, skeleton] = [node.getComponent(Sprite), node.getComponent(Skeleton)];
    if ((!sprite && !skeleton) || FLEETING.test(node.path)) return true;
    const page = sprite?.spriteFrame?.page;
    // As the renderer would.
    if (page && !page.image) void page.fetch?.();
    const { full, empty } = shown.get(node.path) ?? NONE;
    const isFull = page?.image || skeleton?.data;
    shown.set(node.path, isFull ? { full: full + 1, empty } : { full, empty: empty + 1 });
    return true;
  });
  return shown;
}

/** Lists roll, and show more or fewer of their cells: all of these that were full must be so again. */
const lacks = (shown: Shown, known: Shown): string[] =>
  [...known].flatMap(([path, before]) => {
    const now = shown.get(path) ?? NONE;
    const isWhole = now.full >= (before.empty ? before.full : Math.min(1, before.full)) && now.empty <= before.empty;
    return isWhole ? [] : [`${path} (${now.full} full and ${now.empty} empty, not ${before.full} and ${before.empty})`];
  });
