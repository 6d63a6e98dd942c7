import { lastOffer } from '../../../kit/remind';

/**
 * The last offer of a pass. It is shown at the end of the pass, or when it is full, if the player has not bought all of
 * its cards.
 */
export default lastOffer('pass_card_remind_view');
