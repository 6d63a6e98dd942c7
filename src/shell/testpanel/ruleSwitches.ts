import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { Entry } from '#framework/Entry';
import type { TestFunction } from './testFunctions';

/** No rule asks for it yet. */
const wishes = { onlyMergeLuckCard: false };

function forceBubbles(): void {
  Entry.getController('BalloonController')?.pool.fill(100);
  BoardFuncHelper.mustMergeBubble = !BoardFuncHelper.mustMergeBubble;
}

function forceDumplings(): void {
  const event = Entry.getController('YuanXiaoController');
  if (event) event.mustBornDumplingFlag = !event.mustBornDumplingFlag;
}

/** What testers turn on, and off with the next press; the next start finds all of it off. */
export const RULE_SWITCHES: readonly TestFunction[] = [
  {
    key: 'OnlyMergeLuckCard',
    name: '只合成心愿卡牌',
    run: () => {
      wishes.onlyMergeLuckCard = !wishes.onlyMergeLuckCard;
    },
  },
  { key: 'AddBf', name: '添加蝴蝶', isHidden: true, run: forceBubbles },
  { key: 'MustMergeDumpling', name: '必合成汤圆', run: forceDumplings },
  { key: 'PassCardTest', name: '通行证测试', run: () => Entry.getController('PassCardController')?.gm_toggleTest() },
];
