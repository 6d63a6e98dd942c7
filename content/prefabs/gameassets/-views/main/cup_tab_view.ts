import { RedDotType } from '#common/redDots/RedDotType';
import { TabStage } from '#common/tabs/TabStage';
import { leaveButton, tabScreen } from '../../../kit/tabBar';

export default tabScreen(
  'cup_tab_view',
  [
    { name: 'cup', label: '杯赛', icon: 'icon_cup' },
    {
      name: 'room',
      label: '度假',
      icon: 'icon_cup_room',
      page: 'CupRoomViewController',
      news: RedDotType.CanUnlockCurRoomObject,
    },
    { name: 'board', label: '合成', icon: 'icon_board', page: 'CupBoardViewController' },
    { name: 'card', label: '卡册', icon: 'icon_card', page: 'CardViewController', news: RedDotType.CardReward },
    { name: 'rank', label: '排行', icon: 'icon_rank', page: 'TabRankViewController', news: RedDotType.TabRankReward },
  ],
  [leaveButton('back', '回家', TabStage.Cup)],
);
