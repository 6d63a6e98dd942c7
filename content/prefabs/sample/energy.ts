// The energy window with rewarded videos and offers.
import { energyWindow, type Offer, offerStrip } from '../kit/energyWindow';

const strip = (offer: Offer) => offerStrip('gift_item_box', offer);
const week = strip({ ground: 'pic_week', title: '周卡', words: '体力恢复快一倍，上限 120', price: '￥12' });
const pack = strip({
  ground: 'pic_tili',
  title: '体力礼包',
  price: '￥6',
  old: '￥12',
  left: '1/1',
  rewards: [
    ['res_1', '×120'],
    ['res_2', '×60'],
  ],
});
const month = strip({ ground: 'pic_month', title: '贵宾月卡', words: '每天有钻石体力', price: '￥30', old: '￥51' });
const video = strip({ ground: 'pic_ad', title: '免看视频卡', words: '不看视频拿奖励', price: '￥30' });

export const first = energyWindow('first', [pack, week, month]);
export const second = energyWindow('second', [month, video, week]);
export const third = energyWindow('third', [video, pack, week]);
