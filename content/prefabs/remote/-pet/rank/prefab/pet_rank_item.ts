import { fish } from '../../../../kit/hungryCat';
import { rankRow } from '../../../../kit/ranks';

export default rankRow('pet_rank_item', fish);
