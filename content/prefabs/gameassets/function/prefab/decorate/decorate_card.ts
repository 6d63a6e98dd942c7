import { decorateCard } from '../../../../kit/profile';

export default decorateCard();
