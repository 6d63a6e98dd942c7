import {
  BankModel,
  BubbleGiftModel,
  GiftModel,
  HotsellModel,
  ShopModel,
  UnlimitedGiftModel,
  WeekCycleGiftModel,
} from '#config/generated/models';
import { Entry } from '#framework/Entry';
import { type PayOrder, EnPayPointType as Point } from '#schema/pb';

type Price = number | undefined;

const packPrice = ({ pid }: PayOrder): Price => GiftModel.getModelById(pid)?.price;

/** Functions that find the price of the goods in their table, by the type of the offer. */
const prices: Readonly<Partial<Record<number, (order: PayOrder) => Price>>> = {
  [Point.POINT_SHOP]: ({ pid }) => ShopModel.getModelById(pid)?.price,
  [Point.POINT_HOT_SELL]: ({ pid }) => HotsellModel.getModelById(pid)?.price,
  [Point.POINT_GIFT]: packPrice,
  [Point.LITTLE_SHOPE]: ({ pid }) => UnlimitedGiftModel.getModelById(pid)?.price,
  [Point.PIGGY_BANK]: ({ pid }) => BankModel.getModelById(pid)?.price,
  [Point.MARKET_CARD]: ({ rewards }) =>
    Entry.getController('MarketViewController')?.getPriceByIndex(rewards.length - 1),
  [Point.RANDOM_GIFT]: packPrice,
  [Point.WEEK_LOOP_GIFT]: ({ pid }) => WeekCycleGiftModel.getModelById(pid)?.realAmount,
  [Point.ACTIVITY_GIFT]: (order) => BubbleGiftModel.getModelById(order.pid)?.realPrice ?? packPrice(order),
  [Point.WISH_GIFT]: packPrice,
};

/**
 * Returns the price of a purchase in yuan. 0 if the tables do not contain the goods. Use this instead of `amount`, whose
 * unit the server decides.
 */
export const priceOfOrder = (order: PayOrder): number => prices[order.pointType]?.(order) ?? 0;
