// The model for the pack windows of live events: the cells stand in the order of the event's packs.
import { eventPacks } from '../../../../kit/eventPacks';

export default eventPacks('activity_giftpack_view', '活动礼包', [
  [
    'stage_coral',
    {
      pack: 'pack_180003',
      title: '180003',
      price: '¥12',
      old: '¥18',
      discount: '6.7折',
      left: '1/1',
      time: '',
      goods: [],
    },
  ],
]);
