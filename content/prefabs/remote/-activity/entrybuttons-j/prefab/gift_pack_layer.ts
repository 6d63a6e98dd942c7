import { entrancesLayer } from '../../../../kit/entrancesLayer';

/** Nothing of it shows until code fills it. */
export default entrancesLayer('gift_pack_layer');
