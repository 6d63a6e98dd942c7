import { eventCell } from '../../../../kit/event';
import { icon } from '../../../../kit/picture';

export default eventCell('scratch_entrance', { shows: icon('icon_coin', 74, {}, 'res_22'), counter: true });
