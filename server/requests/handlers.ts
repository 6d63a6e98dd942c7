import { EnMid } from '#schema/pb';
import { cards } from '../cards/requests';
import { jigsaws } from '../jigsaw/requests';
import { league } from '../league/requests';
import { matches } from '../matches/requests';
import { raffle } from '../raffle/requests';
import { rankings } from '../rank/requests';
import { runtimes } from '../runtimes/requests';
import { codes } from '../social/codes';
import { invites } from '../social/invites';
import { mails } from '../social/mails';
import { notices } from '../social/notices';
import { zodiac } from '../zodiac/requests';
import { cardRewards } from './claimCardReward';
import { rankRewards } from './claimRankReward';
import { orders } from './completeTask';
import { gameConfig, gameVersionConfig } from './gameConfig';
import { logins } from './login';
import { purchases } from './purchases';
import type { Handler, OpenHandler } from './Request';
import { receipts } from './receipts';
import { userData } from './userData';

export const openHandlers: ReadonlyMap<EnMid, OpenHandler> = new Map<EnMid, OpenHandler>([
  [EnMid.MID_NC_GAME_CONFIG, gameConfig],
  [EnMid.MID_NC_GAME_VERSION_CONFIG, gameVersionConfig],
]);

/** Handlers by request id. A request without a handler is answered with success and no content. */
export const handlers: ReadonlyMap<EnMid, Handler> = new Map<EnMid, Handler>([
  ...userData,
  ...logins,
  ...orders,
  ...purchases,
  ...receipts,
  ...cardRewards,
  ...cards,
  ...jigsaws,
  ...rankRewards,
  ...rankings,
  // `league` and `matches` must come after `rankings`, because they replace some of its handlers. They forward requests
  // that are not for them.
  ...league,
  ...matches,
  ...raffle,
  ...mails,
  ...notices,
  ...codes,
  ...invites,
  ...runtimes,
  ...zodiac,
]);
