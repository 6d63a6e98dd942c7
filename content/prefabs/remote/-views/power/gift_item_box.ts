import { offerStrip } from '../../../kit/energyWindow';

export default offerStrip('gift_item_box', { ground: 'pic_tili', title: '体力礼包', price: '￥6' });
