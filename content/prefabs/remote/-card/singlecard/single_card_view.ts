import { singleCard } from '../../../kit/singleCard';

/** A single collected card, for windows outside of the album. */
export default singleCard('single_card_view');
