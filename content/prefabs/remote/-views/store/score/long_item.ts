import { card } from '../../../../kit/panels';

export default card('long_item', { size: [640, 180] });
