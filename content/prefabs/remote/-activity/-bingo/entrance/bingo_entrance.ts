import { eventCell } from '../../../../kit/event';
import { icon } from '../../../../kit/picture';

/** The bingo shop among the orders, with the gauge of its pass. */
export default eventCell('bingo_entrance', { shows: icon('coin', 70, {}, 'res_41'), pass: true });
