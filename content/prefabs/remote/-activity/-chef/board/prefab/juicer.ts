import { machine } from '../../../../../kit/machines';

export default machine('juicer');
