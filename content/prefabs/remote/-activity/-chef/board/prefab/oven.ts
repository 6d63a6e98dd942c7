import { machine } from '../../../../../kit/machines';

export default machine('oven');
