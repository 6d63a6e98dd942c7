import { singleCard } from '../../../kit/singleCard';

/** A single card with all its parts. */
export default singleCard('single_card_view');
