import { entrancesLayer } from '../../../../kit/entrancesLayer';

export default entrancesLayer('gift_pack_layer');
