import { eventPacks } from '../../../../../kit/eventPacks';

/** Its packs come with the event that feeds it. */
export default eventPacks('mid_atum_package_view', '中秋礼包', []);
