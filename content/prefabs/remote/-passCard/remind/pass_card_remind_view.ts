import { lastOffer } from '../../../kit/remind';

/** The last offer of a pass, for players who have not bought all of its tracks. */
export default lastOffer('pass_card_remind_view');
