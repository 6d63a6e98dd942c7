import { RedDotType } from '#common/redDots/RedDotType';
import { tabScreen } from '../../../kit/tabBar';

export default tabScreen('tab_view', [
  { name: 'cup', label: '杯赛', icon: 'icon_cup', news: RedDotType.NewChallenge, counts: true },
  {
    name: 'room',
    label: '小屋',
    icon: 'icon_build',
    page: 'RoomViewController',
    news: RedDotType.CanUnlockCurRoomObject,
  },
  { name: 'board', label: '合成', icon: 'icon_board', page: 'BoardViewController' },
  { name: 'card', label: '卡册', icon: 'icon_card', page: 'CardViewController', news: RedDotType.CardReward },
  { name: 'rank', label: '排行', icon: 'icon_rank', page: 'TabRankViewController', news: RedDotType.TabRankReward },
]);
