import { expect, test } from 'vitest';
import { node, part } from '#engine/prefab/builder';
import { Stage } from '#hosts/headless/Stage';
import { AssetsManager } from '../assets/AssetsManager';
import { registerClass, registerLazyClasses } from '../classes/registry';
import { ViewAnimation, ViewLayer } from '../constants/FrameworkDefine';
import { connectPorts } from '../host/ports';
import { delayPromise } from '../utils/GameUtils';
import { BaseView } from './BaseView';
import { BaseViewController } from './BaseViewController';
import { registerPrefabFolders } from './prefabFolders';
import { showAndWait } from './showAndWait';
import { ViewManager } from './ViewManager';
import { ViewOptions } from './ViewOptions';
import './ViewAnimators';

/**
 * Number of rounds and the first seed. For a longer test, set VIEW_LIVES=20000. For other rounds, set VIEW_SEED=5000.
 */
const ROUNDS = Number(process.env.VIEW_LIVES ?? 400);
const SEED = Number(process.env.VIEW_SEED ?? 1);
const MOVES = ['show', 'show', 'wait', 'wait', 'hide', 'destroy', 'leave', 'hold', 'change'] as const;
/** Pauses between two steps, in frames. */
const PAUSES = [0, 0, 1, 4, 12, 30, 60] as const;

const FOLDERS = ['gameassets/any', 'gameassets/other'] as const;

type Dice = <T>(sides: readonly T[]) => T;

function dice(seed: number): Dice {
  let state = seed * 7919;
  return (sides) => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return sides[Math.floor((state / 2 ** 32) * sides.length)] as (typeof sides)[number];
  };
}

/** A window with random options. Its files may load slowly or fail. */
class AnyWindow {
  readonly stage = new Stage();
  readonly views = this.stage.entry.getManager(ViewManager) ?? expect.fail();
  readonly controller: BaseViewController;
  readonly isSafe: boolean;
  readonly options;
  /**
   * What has happened after each request for the window, by the number of its step. "told" means that `onOpen` or
   * `viewDidNotAppear` was called, "answered" that the caller was informed.
   */
  readonly ends = new Map<number, ('told' | 'answered')[]>();
  /** How often each prefab was loaded and not released yet, by its path. */
  readonly held = new Map<string, number>();
  /** True if the prefab was released while the window had nodes. */
  wasReleasedInUse = false;
  /** Folder of the prefab for the next nodes of the window. "change" may select another one. */
  folder = 'gameassets/any';

  constructor(seed: number, one: Dice) {
    this.isSafe = one([true, false]);
    this.options = {
      viewAnimation: one([ViewAnimation.Default, ViewAnimation.Scale]),
      viewLayer: one([ViewLayer.Content, ViewLayer.Top]),
      showMask: one([true, false]),
      showSnapshot: one([true, false]),
      destroyWhenClose: one([true, false]),
      destroyDelay: one([0, 0.3, 2]),
    };
    // The server can be reached, so failed downloads of code are repeated once.
    connectPorts({ text: async (url) => url });
    const comes = async () => {
      await delayPromise(one([0, 0, 0.05, 0.3]));
      if (!this.isSafe && one([true, false, false, false])) throw new Error('lost');
    };
    const letters = [...String(seed)].map((digit) => 'abcdefghij'[Number(digit)]).join('');
    const name = `Any${letters}View`;
    const tell = (showing: unknown) => void this.ends.get(showing as number)?.push('told');
    class Controller extends BaseViewController {
      override viewDidNotAppear = tell;
    }
    const requestedFolder = () => this.folder;
    class View extends BaseView {
      private ownFolder: string | undefined;
      override viewPrefabDirectory = () => this.ownFolder ?? requestedFolder();
      override onInit(): void {
        this.ownFolder = requestedFolder();
      }
      override onOpen = tell;
    }
    registerClass(`${name}Controller`)(Controller);
    registerLazyClasses({ [name]: () => comes().then(() => void registerClass(name)(View)) });
    if (one([true, false])) registerPrefabFolders({ [name]: 'gameassets/any' });
    const template = `any${letters}_view`;
    for (const folder of FOLDERS)
      this.stage.prefab(`${folder}/${template}`, node(template, {}, [part(ViewOptions, this.options)]));
    this.countFiles(comes);
    this.controller = this.stage.controller(Controller);
  }

  ask(showing: number, waits: boolean): void {
    const answer = () => void this.ends.get(showing)?.push('answered');
    this.ends.set(showing, []);
    if (waits) void showAndWait(this.controller, showing).then(answer);
    else this.controller.showView(showing, answer);
  }

  /** Loads the files of the window in advance, and releases them later. */
  async hold(one: Dice): Promise<void> {
    const release = await this.views.holdTemplate(this.controller).catch(() => undefined);
    await delayPromise(one([0, 0.05, 0.3]));
    release?.();
  }

  private countFiles(comes: () => Promise<void>): void {
    const assets = this.stage.entry.getManager(AssetsManager) ?? expect.fail();
    const load = assets.loadPrefabAsync;
    assets.loadPrefabAsync = async (path) => {
      const prefab = await load(path);
      await comes();
      this.held.set(path, (this.held.get(path) ?? 0) + 1);
      return prefab;
    };
    assets.releaseAsset = (path) => {
      this.held.set(path, (this.held.get(path) ?? 0) - 1);
      const view = this.controller.getView();
      if (view?.isValid() && !this.held.get(view.viewPrefabPath)) this.wasReleasedInUse = true;
      return undefined;
    };
  }
}

/**
 * Shows, hides and destroys a window in random order. Some steps follow a touch, some change the page.
 * Returns undefined if everything is correct at the end, otherwise a report.
 */
async function playRound(seed: number): Promise<unknown> {
  const one = dice(seed);
  const window = new AnyWindow(seed, one);
  const { controller, options, stage, views } = window;
  const moves: string[] = [];
  let isWanted = false;
  for (let move = 0; move < 8; move++) {
    const what = one(MOVES);
    const view = controller.getView();
    const isOpen = !view?.isClosing && (view?.isActive() || view?.isOpening);
    // A "destroy" during the closing does not cancel a request that was made during the closing. The window still opens
    // again.
    if (what === 'hide' || (what === 'destroy' && !view?.isClosing)) isWanted = false;
    moves.push(what);
    // A tap on the mask may close the window. "hold" and "change" would not open it again.
    if (what !== 'hold' && what !== 'change' && one([true, false])) stage.tap();
    if (what === 'leave') views.windowRequests.cancelAll();
    // A "destroy" only hides an open view. Otherwise `isViewVisible` would stay true.
    else if (what === 'hide' || (what === 'destroy' && isOpen)) controller.hideView();
    else if (what === 'destroy') controller.destroyView();
    else if (what === 'change') window.folder = one(FOLDERS);
    else if (what === 'hold') void window.hold(one);
    else {
      isWanted = true;
      window.ask(move, what === 'wait');
    }
    await stage.frames(one(PAUSES));
  }
  await stage.seconds(4);
  const isThere = controller.getView()?.isActive() ?? false;
  const isSure = window.isSafe && !moves.includes('leave');
  // The callback of a "wait" must come when the view has closed. The callback of a "show" must come when the view is
  // open or has failed.
  const wrong = [...window.ends].filter(([move, end]) =>
    moves[move] === 'wait' ? end[0] === 'answered' || (!isThere && end.length < 2) : end.length !== 2,
  );
  const held = [...window.held.values()].filter((count) => count !== 0);
  const { wasReleasedInUse } = window;
  const { isViewVisible } = controller;
  const found = [isThere, isViewVisible, views.showingMaskCount, views.isLoadingView, held, wasReleasedInUse, wrong];
  const isKept = controller.getView()?.isValid() ?? false;
  const right = [
    isSure ? isWanted : isThere,
    isThere,
    isThere && options.showMask ? 1 : 0,
    false,
    isKept ? [1] : [],
    false,
    [],
  ];
  return JSON.stringify(found) === JSON.stringify(right) ? undefined : { seed, moves, options, found, right };
}

test('ends in the last requested state, and calls back everyone, after random calls to show, hide and destroy a window', async () => {
  for (let seed = SEED; seed < SEED + ROUNDS; seed++) expect(await playRound(seed)).toBeUndefined();
});
