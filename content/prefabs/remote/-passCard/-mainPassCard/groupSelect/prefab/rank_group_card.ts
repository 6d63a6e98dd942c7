import { groupCard } from '../../../../../kit/choice';

export default groupCard();
