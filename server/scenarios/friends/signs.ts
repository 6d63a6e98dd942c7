import { BANGERS_PER_WHIP } from '#events/yearseve/whip';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnMid } from '#schema/pb';
import type { Friend } from './Friend';
import type { TradedGoods } from './TradedGoods';

const EXCHANGES = 20;
/** Energy that the player gets for one sign of the zodiac. */
const SIGN_ENERGY = 15;

const signsOf = ({ rules }: Friend) => rules.prayer.activityData?.zodiacs.filter(({ count = 0 }) => count > 0) ?? [];
const countOf = (friend: Friend) => signsOf(friend).reduce((sum, { count = 0 }) => sum + count, 0);
const bangersOf = ({ rules }: Friend) => rules.prayer.activityData?.banger ?? 0;
/** Number of signs that the player has got for firecrackers. */
const exchangesOf = (friend: Friend) => EXCHANGES - bangersOf(friend) / BANGERS_PER_WHIP;

/** Firecrackers: the server exchanges them for signs of the zodiac, and signs for energy. */
export const signs: TradedGoods = {
  grants: [EnMid.MID_NC_EXCHANGE_BORN_PIECE, EnMid.MID_NC_RECEIVE_BORN_REWARD],
  begin: ({ rules }) => rules.prayer.giveBangers(EXCHANGES * BANGERS_PER_WHIP),
  deal(friend, _other, roll) {
    const [sign] = signsOf(friend);
    if (sign && roll(2)) return friend.rules.prayer.exchangeRewardByGroup('', [sign.id ?? '']);
    return friend.rules.prayer.requestExchangeZodiac();
  },
  countGoods: (friend) => ({ 'spare bangers': bangersOf(friend) % BANGERS_PER_WHIP }),
  receivedResources: (friend) => ({ [ResourceType.Power]: SIGN_ENERGY * (exchangesOf(friend) - countOf(friend)) }),
};
