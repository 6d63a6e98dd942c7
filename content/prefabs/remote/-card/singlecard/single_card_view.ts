import { singleCard } from '../../../kit/singleCard';

/** One seen card, wherever the game shows one outside of the albums. */
export default singleCard('single_card_view');
