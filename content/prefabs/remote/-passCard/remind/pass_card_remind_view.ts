import { lastOffer } from '../../../kit/remind';

/** Shown when a pass is over or full, and a card was never bought. */
export default lastOffer('pass_card_remind_view');
