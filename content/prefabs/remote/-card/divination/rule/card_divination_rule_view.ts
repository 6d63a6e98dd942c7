import { atlasFrame } from '#engine/assets/formats';
import { asset } from '#engine/prefab/builder';
import { artOf } from '../../../../kit/art';
import { cardRules } from '../../../../kit/cardRules';
import { cardBox } from '../../../../kit/cardScreens';
import { frame } from '../../../../kit/picture';

const tent = artOf('remote/-card/divination/main/wish_tent');
const wished = { card: artOf('remote/-card/divination/main/card_common').frame('card_common_2') };
const ball = asset('spriteFrame', atlasFrame('remote/-activity/entrybuttons-j/icon/button_icon', 'wish_ball'));
const cards = frame('cards');

export default cardRules(
  'card_divination_rule_view',
  '怎么许愿',
  [
    { shows: [ball, 'next', wished], words: '先选一张想要的卡片' },
    { shows: [cards, cards, cards, 'next', ball], words: '再放三张多出来的' },
    { shows: [ball, 'next', frame('gift')], words: '总会收到一张卡片' },
    { shows: [wished, frame('check')], words: '运气好，就是想要的' },
    { shows: [cards, 'next', tent.frame('moon')], words: '没中？幸运会变多' },
    { shows: [tent.frame('moon'), '100%'], words: '满了，愿望一定成真' },
    { shows: [cardBox.season, frame('clock')], words: '赛季卡，当季才能用' },
  ],
  '知道啦',
);
