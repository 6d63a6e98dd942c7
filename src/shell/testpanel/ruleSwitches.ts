/*
 * Supplies the buttons that flip a test setting with each press. The settings live in memory and
 * not in the save.
 */
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import type { Point } from '#engine/math';
import { Entry } from '#framework/Entry';
import { runTestAction } from './testActions';
import { ofEvent, type TestFunction } from './testFunctions';

/** Test modes. They have no effect yet. */
const modes = { onlyMergeLuckCard: false };

/**
 * Runs the action registered for the button first, then flips the flag on the board's helper. The
 * flag changes even if no action is registered.
 */
function forceBubbles(from: Point): void {
  runTestAction('AddBf', from);
  BoardFuncHelper.mustMergeBubble = !BoardFuncHelper.mustMergeBubble;
}

/** Buttons that switch a test mode on and off. */
export const RULE_SWITCHES: readonly TestFunction[] = [
  {
    key: 'OnlyMergeLuckCard',
    name: '只合成心愿卡牌',
    run: () => {
      modes.onlyMergeLuckCard = !modes.onlyMergeLuckCard;
    },
  },
  { key: 'AddBf', name: '添加蝴蝶', isHidden: true, run: forceBubbles },
  ofEvent('MustMergeDumpling', '必合成汤圆'),
  { key: 'PassCardTest', name: '通行证测试', run: () => Entry.getController('PassCardController')?.gm_toggleTest() },
];
