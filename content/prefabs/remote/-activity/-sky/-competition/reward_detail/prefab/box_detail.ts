import { boxDetail } from '../../../../../../kit/race';

export default boxDetail('box_detail');
