import { cardBox } from '../../../../kit/cardScreens';
import { type TwoTrackScreen, twoTrackScreen } from '../../../../kit/twoTracks';

export const seasonPass: TwoTrackScreen = {
  folder: 'remote/-passcard/cardbattlepass/prefab',
  title: '赛季手册',
  tint: 0xb9a4ee,
  host: 'remote/tasknpcspine-j/NPC5',
  thing: cardBox.season,
  hint: '开赛季卡包，就能升级',
  track: '赛季手册',
  price: '￥30',
  over: '这一季结束啦',
};

/** The pass of a card season. Each opened card box of the season gives points. */
export default twoTrackScreen('card_battlepass_view', seasonPass);
