/*
 * Presents the result of `collect()`: each swarm is announced to the pass first, then
 * `naughtyOutcome` selects what follows. An object means an escape and hands over to `runAway()`,
 * which runs on its own without being awaited. Otherwise a catch gets a sound and a notice, or
 * collected swarms can start the guide.
 */
import { showNotice } from '#activity/news/showNotice';
import { BoardController } from '#board/registry/BoardController';
import type { GameBoardView } from '#board/screen/GameBoardView';
import { startGuide } from '#common/guides';
import type { Point } from '#engine/math';
import type { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { playSkippable } from '#framework/views/playSkippable';
import { POINTS_TIMING } from '../collecting/pointsTiming';
import type { CollectedBalloons } from './BalloonController';
import { news } from './news';

/**
 * Animates the points of collected balloons to the pass, and shows whether the naughty balloon was caught or has
 * escaped.
 */
export function showBalloons({ swarms, naughtyOutcome }: CollectedBalloons, from: Point, type: BoardType): void {
  const board = BoardController.getBoardView(type);
  for (const { points, isSpecial: special = false, grid } of swarms) {
    // A swarm with a cell starts at the centre of that cell. Without a cell or a board view it
    // starts at `from`.
    const start = grid && board ? board.toWorld(grid.center) : from;
    const options = {
      ...POINTS_TIMING,
      prefabName: 'balloon',
      frame: special ? 'balloon_limit' : 'balloon',
      special,
    } as const;
    Entry.getController('BalloonPassCardViewController')?.announce(points, start, options);
  }
  // The early return keeps the balloon's picture, which `runAway()` still needs, and skips the
  // guide.
  if (typeof naughtyOutcome === 'object') {
    if (board) void runAway(board, naughtyOutcome.vector);
    return;
  }
  // Every other outcome that is set removes the picture, but only `caught` brings the sound and
  // the notice.
  if (naughtyOutcome) board?.layers.animation.removeLimitBalloonAnimation();
  if (naughtyOutcome === 'caught') {
    playSound(AudioPath.PB_LEVEL_SHOW);
    showNotice(news.caught);
  } else if (swarms.length) startGuide('checkBalloonCollectGuide');
}

/**
 * Animates the escape of the naughty balloon. A touch skips the animation. In the save, the balloon is already at its
 * new cell.
 */
async function runAway(board: GameBoardView, refuge: Point): Promise<void> {
  const { animation, activityIcon } = board.layers;
  const notice = showNotice(news.ranAway);
  try {
    await playSkippable(board, [() => animation.playLimitBalloonRunAwayAnimationTo(refuge)], () => {
      // The flight is stopped before the countdown restarts at the new cell, so that it can't keep
      // moving the picture.
      animation.stopLimitBalloonFlight();
      animation.restartLimitBalloonAnimationCounting(refuge);
      activityIcon.refreshBalloonAt(refuge);
    });
  } finally {
    // This notice waits until it is told to close. In `finally`, it also ends if the animation
    // fails.
    notice.end();
  }
}
