import type { BenchResults } from '../../src/hosts/web/bench/main';
import type { FirstLoad } from './firstLoad';
import type { MainScreen, MainScreenFigures } from './mainScreen';
import type { PhoneFigures } from './phone';
import type { ScreenFigures } from './screens';

/** A measured value. */
interface Measured {
  readonly name: string;
  readonly value: number;
  /** Value of a simpler program from the same run. */
  readonly reference?: number;
}

/** A value that must keep a limit. Some limits depend on the reference. */
interface LimitedRow extends Measured {
  readonly limit: string;
  readonly holds: boolean;
}

/** A value without a limit has neither `limit` nor `holds`. */
export type BudgetRow = LimitedRow | (Measured & { readonly limit?: undefined; readonly holds?: undefined });

/** Maximum number of draw calls in one frame of a large screen. */
const MAX_DRAW_CALLS = 12;
/** Kilobytes that may stay in use after each opening of a large screen. */
const MAX_LEFT_KB = 20;

const round = (milliseconds: number): number => Math.round(milliseconds * 1000) / 1000;

/** Compares the frame time of the main screen with the time that plain PixiJS needs for the same picture. */
const mainScreenRow = (name: string, { engine, bare }: MainScreenFigures): BudgetRow => ({
  name,
  value: round(engine),
  reference: round(bare),
  limit: 'at most 0.15 more than the reference',
  holds: engine <= bare + 0.15,
});

/**
 * Returns the values and limits of a large screen: script time and waits of its first opening, draw calls, and the
 * nodes and memory that are still in use after it was closed.
 */
const screenRows = (screen: ScreenFigures): readonly BudgetRow[] => {
  const { name, scriptMs, referenceMs, fileWaits, maxFileWaits, nodes, kilobytes, draws } = screen;
  return [
    {
      name: `scripts when the ${name} opens first (ms)`,
      value: Math.round(scriptMs),
      reference: Math.round(referenceMs),
      limit: 'at most the reference',
      holds: scriptMs <= referenceMs,
    },
    {
      name: `waits for files when the ${name} opens first`,
      value: fileWaits,
      limit: `at most ${maxFileWaits}`,
      holds: fileWaits <= maxFileWaits,
    },
    { name: `nodes left by many openings of the ${name}`, value: nodes, limit: 'none', holds: nodes <= 0 },
    {
      name: `memory left by each opening of the ${name} (KB)`,
      value: Math.round(kilobytes),
      limit: `under ${MAX_LEFT_KB}`,
      holds: kilobytes < MAX_LEFT_KB,
    },
    {
      name: `draw calls of the ${name}`,
      value: draws,
      limit: `at most ${MAX_DRAW_CALLS}`,
      holds: draws <= MAX_DRAW_CALLS,
    },
  ];
};

/**
 * Returns a loading time. It has no limit, because it differs too much between two runs of the same version. The
 * reference is the time that a plain page needs.
 */
const loadingRow = (name: string, value: number, reference?: number): BudgetRow => ({
  name: `${name} (ms)`,
  value: Math.round(value),
  ...(reference !== undefined && { reference }),
});

export function budgets(
  { drawCalls, idle, tweens, popups, saveStep }: BenchResults,
  { none, ten }: MainScreen,
  first: FirstLoad,
  opened: readonly ScreenFigures[],
  { newcomer, room }: PhoneFigures,
  pictures: number,
): BudgetRow[] {
  const bytes = first.files.reduce((sum, [, size]) => sum + size, 0);
  return [
    {
      name: 'idle frame, everything drawn again (ms)',
      value: round(idle.engine),
      reference: round(idle.bare),
      limit: 'at most 1.25 times the reference',
      holds: idle.engine <= idle.bare * 1.25,
    },
    {
      name: 'idle frame, nothing changed (ms)',
      value: round(idle.unchanged),
      reference: round(idle.bare),
      limit: 'at most the reference',
      holds: idle.unchanged <= idle.bare,
    },
    {
      name: 'frame with 40 tweens (ms)',
      value: round(tweens.engine),
      reference: round(tweens.bare),
      limit: 'at most 0.15 more than the reference',
      holds: tweens.engine <= tweens.bare + 0.15,
    },
    {
      name: 'draw calls of the board screen',
      value: drawCalls.engine,
      reference: drawCalls.bare,
      limit: 'at most 6',
      holds: drawCalls.engine <= 6,
    },
    mainScreenRow('main screen without entrances (ms)', none),
    mainScreenRow('main screen with ten entrances (ms)', ten),
    {
      name: 'draw calls of the main screen with ten entrances',
      value: ten.draws,
      reference: none.draws,
      limit: 'at most 5 more than without',
      holds: ten.draws <= none.draws + 5,
    },
    {
      name: 'nodes left by 200 windows',
      value: popups.nodes,
      limit: 'none',
      holds: popups.nodes === 0,
    },
    {
      name: 'memory left by 200 windows (KB)',
      value: popups.kilobytes,
      limit: 'under 1024',
      holds: popups.kilobytes < 1024,
    },
    {
      name: 'saving the largest save (ms)',
      value: round(saveStep),
      limit: 'under 4',
      holds: saveStep < 4,
    },
    {
      name: 'download until the tutorial starts (KB)',
      value: Math.round(bytes / 1024),
      limit: 'at most 1700',
      holds: bytes <= 1700 * 1024,
    },
    {
      name: 'files until the tutorial starts',
      value: first.files.length,
      limit: 'at most 100',
      holds: first.files.length <= 100,
    },
    loadingRow('first start until the tutorial starts', first.milliseconds, first.plainMilliseconds),
    loadingRow('window opened for the first time', first.screen),
    ...opened.flatMap(screenRows),
    {
      name: 'textures after a long visit (MB)',
      value: Math.round(pictures),
      limit: 'at most 200',
      holds: pictures <= 200,
    },
    loadingRow('average phone: until the tutorial starts', newcomer.game.first, newcomer.plain.first),
    loadingRow('average phone: until the room of level 20 is visible', room.game.first, room.plain.first),
    loadingRow('average phone: the same at the second visit', room.game.again, room.plain.again),
  ];
}
