import { singleCard } from '../../../kit/singleCard';

export default singleCard('single_card_view');
