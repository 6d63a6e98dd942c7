import { lastOffer } from '../../../kit/remind';

/** Offered at the end of a pass, or when it is full, if the player has not bought all of its cards. */
export default lastOffer('pass_card_remind_view');
