import { levelRow } from '../../../../../kit/passes';

export default levelRow('item');
