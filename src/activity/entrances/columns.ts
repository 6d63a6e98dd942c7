/*
 * Tables that define which entrances stand in the columns of the main and card screens. Two small
 * helpers build the rows: `event` for entrances tied to an activity type of the server schema,
 * `feature` for the others. The order of the rows matters, both for the position in the column and
 * for which dynamic entrance remains when it is folded. `Event` is the client enum here and hides
 * the global DOM class of the same name in this module.
 */
import { ClientActivityType as Event, ClientButtonType as Feature, GameModule } from '#framework/constants/GameEnum';
import { EnActivityType as Run } from '#schema/pb';
import type { EntranceButtonRow } from './ButtonDefine';

/*
 * The entrances of each column and their order. A folded column shows its static entrances and the first visible
 * dynamic one. An entrance is visible only if its feature is loaded.
 */
const { Main, Cup } = GameModule;
/**
 * Leaves out the three keys that identify an entrance. The helpers spread the options last, so
 * without this a row could overwrite its own identity.
 */
type RowOptions = Omit<EntranceButtonRow, 'activityType' | 'clientActivityType' | 'clientButtonType'>;

/**
 * The activity type alone does not identify a row: THREE_GIFT_PACK_ONE and THREE_GIFT_PACK_TWO
 * share one type, and so do an event's main, pass and rank entrances. The client type tells them
 * apart. Names of the two enums can differ too, as with LOVER_REWARD, which belongs to the raffle
 * activity, so check the second argument before you change a row.
 */
const event = (clientActivityType: Event, activityType: Run, more: RowOptions = {}): EntranceButtonRow => ({
  activityType,
  clientActivityType,
  ...more,
});
/**
 * Rows made here have no activity type, so code that reads a row must expect `activityType` and
 * `clientActivityType` to be undefined.
 */
const feature = (clientButtonType: Feature, more: RowOptions = {}): EntranceButtonRow => ({
  clientButtonType,
  ...more,
});

/**
 * Lists whose names end in "A" are for players who have never paid. There, the entrance with rewarded videos (AD_GIFT)
 * is a static entrance, so it stays visible when the column is folded.
 */
export const MainLeftStaticBtnDatasA: readonly EntranceButtonRow[] = [
  event(Event.FORTUNATE_CAT, Run.ACTIVITY_TYPE_FORTUNATE_CAT),
  feature(Feature.PIGGY_BANK, { updateEvents: ['bank_progress_update'] }),
  event(Event.THREE_GIFT_PACK_ONE, Run.ACTIVITY_TYPE_GIFTPACK_ONE),
  event(Event.THREE_GIFT_PACK_TWO, Run.ACTIVITY_TYPE_GIFTPACK_ONE),
  event(Event.LITTLE_SHOP, Run.ACTIVITY_TYPE_LITTLESHOP),
  feature(Feature.AD_GIFT),
  event(Event.WEEK_LOOP_GIFT, Run.ACTIVITY_TYPE_WEEK_LOOP_GIFT, { updateEvents: ['update_buttons'] }),
  feature(Feature.SKY_LIMIT_GIFT),
];

/**
 * Derived from list A, so a static entrance added there appears here too, in the same order. Event
 * rows have no `clientButtonType` and pass the filter, which leaves seven of the eight rows.
 */
export const MainLeftStaticBtnDatasB = MainLeftStaticBtnDatasA.filter(
  ({ clientButtonType }) => clientButtonType !== Feature.AD_GIFT,
);

/**
 * Belongs with the static list A, which already holds AD_GIFT. Combined with static list B, this
 * list would leave the player without that entrance.
 */
export const MainLeftDynamicBtnDatasA: readonly EntranceButtonRow[] = [
  feature(Feature.WxRActivityPlugin),
  feature(Feature.LEVEL_GIFT),
  feature(Feature.TAP_ENTER_GROUP),
  feature(Feature.HALLOWEEN_GIFTPACK),
  feature(Feature.POWER_GIFT),
  feature(Feature.SHORT_VIDEO),
  event(Event.BALLOON_GIFT, Run.ACTIVITY_TYPE_BALLOON),
  feature(Feature.ACTIVITY_PACKAGE),
  feature(Feature.ACTIVITY_GIFTPACK),
  event(Event.FIREFLY_GIFT, Run.ACTIVITY_TYPE_FIREFLY),
  event(Event.WORKSHOP_GIFT, Run.ACTIVITY_TYPE_WORKSHOP),
  event(Event.CANDY_GIFT, Run.ACTIVITY_TYPE_CANDY),
  event(Event.MID_AUTUMN_GIFT, Run.ACTIVITY_TYPE_MIDATUM),
  event(Event.CHRISTMAS_GIFT, Run.ACTIVITY_TYPE_CHRISTMAS),
  feature(Feature.HOT_SALE, { updateEvents: ['hot_sale_update'] }),
];

/**
 * Belongs with the static list B and therefore has its own AD_GIFT row, after BALLOON_GIFT.
 * Combined with static list A, it would bring that entrance twice. The list is written out instead
 * of derived, because CHRISTMAS_GIFT also stands before MID_AUTUMN_GIFT here and after it in list
 * A. A new dynamic entrance must be added to both lists.
 */
export const MainLeftDynamicBtnDatasB: readonly EntranceButtonRow[] = [
  feature(Feature.WxRActivityPlugin),
  feature(Feature.LEVEL_GIFT),
  feature(Feature.TAP_ENTER_GROUP),
  feature(Feature.HALLOWEEN_GIFTPACK),
  feature(Feature.POWER_GIFT),
  feature(Feature.SHORT_VIDEO),
  event(Event.BALLOON_GIFT, Run.ACTIVITY_TYPE_BALLOON),
  feature(Feature.AD_GIFT),
  feature(Feature.ACTIVITY_PACKAGE),
  feature(Feature.ACTIVITY_GIFTPACK),
  event(Event.FIREFLY_GIFT, Run.ACTIVITY_TYPE_FIREFLY),
  event(Event.WORKSHOP_GIFT, Run.ACTIVITY_TYPE_WORKSHOP),
  event(Event.CANDY_GIFT, Run.ACTIVITY_TYPE_CANDY),
  event(Event.CHRISTMAS_GIFT, Run.ACTIVITY_TYPE_CHRISTMAS),
  event(Event.MID_AUTUMN_GIFT, Run.ACTIVITY_TYPE_MIDATUM),
  feature(Feature.HOT_SALE, { updateEvents: ['hot_sale_update'] }),
];

/**
 * This column has one list for all players, with no A and B variants. `validModule` is a bit mask:
 * `Main | Cup` on ONE_ON_ONE_FANS_MAIN names both modules, while the three CUP rows name only the
 * cup. SCRATCH is the one row without a mask, although SCRATCH_PASS has one. Since these rows are
 * static, folding the column does not hide them, so a new row here takes space for as long as its
 * entrance is visible.
 */
export const MainRightStaticBtnDatas: readonly EntranceButtonRow[] = [
  event(Event.BINGO_MAIN, Run.ACTIVITY_TYPE_BINGO, { validModule: Main }),
  event(Event.BINGO_PASS_CARD, Run.ACTIVITY_TYPE_BINGO, { validModule: Main }),
  event(Event.BINGO_RANK, Run.ACTIVITY_TYPE_BINGO, { validModule: Main }),
  event(Event.GODDESS_DAY, Run.ACTIVITY_TYPE_GODDESS_DAY, { validModule: Main }),
  event(Event.GODDESS_DAY_PASS, Run.ACTIVITY_TYPE_GODDESS_DAY, { validModule: Main }),
  event(Event.GODDESS_DAY_RANK, Run.ACTIVITY_TYPE_GODDESS_DAY, { validModule: Main }),
  event(Event.YUAN_XIAO, Run.ACTIVITY_TYPE_YUAN_XIAO, { validModule: Main }),
  event(Event.YUAN_XIAO_PASS, Run.ACTIVITY_TYPE_YUAN_XIAO, { validModule: Main }),
  event(Event.ONE_ON_ONE_FANS_MAIN, Run.ACTIVITY_TYPE_ONE_ON_ONE_FANS, { validModule: Main | Cup }),
  event(Event.YUAN_XIAO_RANK, Run.ACTIVITY_TYPE_YUAN_XIAO, { validModule: Main }),
  event(Event.GOLDEN_PIG, Run.ACTIVITY_TYPE_GOLDEN_PIG, { validModule: Main }),
  event(Event.GAME_STONE, Run.ACTIVITY_TYPE_GAME_STONE, { validModule: Main }),
  event(Event.SIGN_IN, Run.ACTIVITY_TYPE_SIGN_IN, { validModule: Main }),
  event(Event.SCRATCH, Run.ACTIVITY_TYPE_SCRATCH),
  event(Event.SCRATCH_PASS, Run.ACTIVITY_TYPE_SCRATCH, { validModule: Main }),
  event(Event.BALLOON_PASS, Run.ACTIVITY_TYPE_BALLOON, { validModule: Main }),
  event(Event.WORKSHOP_PASSS, Run.ACTIVITY_TYPE_WORKSHOP, { validModule: Main }),
  event(Event.CANDY_MATCH, Run.ACTIVITY_TYPE_CANDY, { validModule: Main }),
  event(Event.CANDY_PASS, Run.ACTIVITY_TYPE_CANDY, { validModule: Main }),
  event(Event.WORKSHOP_RANK, Run.ACTIVITY_TYPE_WORKSHOP, { validModule: Main }),
  event(Event.BALLOON_RANK, Run.ACTIVITY_TYPE_BALLOON, { validModule: Main }),
  event(Event.SPACE_TRAVEL, Run.ACTIVITY_TYPE_SPACE_TRAVEL, { validModule: Main }),
  event(Event.SKY, Run.ACTIVITY_TYPE_SKY, { validModule: Main }),
  event(Event.LOVER_PASS, Run.ACTIVITY_TYPE_LOVER, { validModule: Main }),
  event(Event.LOVER_RANK, Run.ACTIVITY_TYPE_LOVER, { validModule: Main }),
  event(Event.LOVER_REWARD, Run.ACTIVITY_TYPE_RAFFLE, { validModule: Main }),
  event(Event.MID_AUTUMN_MINI, Run.ACTIVITY_TYPE_MIDATUM, { validModule: Main }),
  event(Event.MID_AUTUMN_PASS, Run.ACTIVITY_TYPE_MIDATUM, { validModule: Main }),
  event(Event.MID_AUTUMN_RANK, Run.ACTIVITY_TYPE_MIDATUM, { validModule: Main }),
  event(Event.CHEF_PASS, Run.ACTIVITY_TYPE_CHEF, { validModule: Main }),
  event(Event.CHEF_RANK, Run.ACTIVITY_TYPE_CHEF, { validModule: Main }),
  event(Event.BUTTERFLY_PASS, Run.ACTIVITY_TYPE_BUTTERFLY, { validModule: Main }),
  event(Event.BUTTERFLY_RANK, Run.ACTIVITY_TYPE_BUTTERFLY, { validModule: Main }),
  event(Event.YEAR_EVE_ZODIAC, Run.ACTIVITY_TYPE_YEAR_EVE, { validModule: Main }),
  event(Event.NEW_YEAR_MiNi, Run.ACTIVITY_TYPE_WHITE_DAT, { validModule: Main }),
  event(Event.NEW_YEAR_Pass, Run.ACTIVITY_TYPE_WHITE_DAT, { validModule: Main }),
  event(Event.NEW_YEAR_RANK, Run.ACTIVITY_TYPE_WHITE_DAT, { validModule: Main }),
  event(Event.ROSE_PASS, Run.ACTIVITY_TYPE_MAIN_PASS_CARD, { validModule: Main }),
  event(Event.ROSE_PASS_RANK, Run.ACTIVITY_TYPE_MAIN_PASS_CARD, { validModule: Main }),
  event(Event.JIGSAW, Run.ACTIVITY_TYPE_JIGSAW, { validModule: Main }),
  event(Event.JIGSAW_PASS, Run.ACTIVITY_TYPE_JIGSAW, { validModule: Main }),
  event(Event.PET_PASS, Run.ACTIVITY_TYPE_PET, { updateEvents: ['passcard_buy_success'], validModule: Main }),
  event(Event.PET_RANK, Run.ACTIVITY_TYPE_PET, { validModule: Main }),
  event(Event.FIREFLY_MATCH, Run.ACTIVITY_TYPE_FIREFLY, { validModule: Main }),
  feature(Feature.CUP_PASS, { validModule: Cup }),
  feature(Feature.CUP_RANK, { validModule: Cup }),
  feature(Feature.CUP_TASK, { validModule: Cup }),
  feature(Feature.DREAM, { validModule: Main, guideLocations: ['DreamMainEntranceLocation'] }),
];

/**
 * The order decides what a folded column keeps. If WEEKLY_PASS and INVITE are both visible,
 * WEEKLY_PASS stays and INVITE is hidden. The first four rows have no module mask, the others are
 * for the main module only.
 */
export const MainRightDynamicBtnDatas: readonly EntranceButtonRow[] = [
  feature(Feature.MAIN_LINE_BP),
  feature(Feature.LIFELONG_FUND),
  feature(Feature.GROWTH_FUND),
  feature(Feature.WEEKLY_PASS),
  feature(Feature.RETURNING, { validModule: Main }),
  feature(Feature.INVITE, { validModule: Main }),
  feature(Feature.SIDEBAR, { validModule: Main }),
  feature(Feature.ADD_DESKTOP, { validModule: Main }),
  feature(Feature.ADD_SIGNS, { validModule: Main }),
  feature(Feature.DAILY_SHARE, { validModule: Main }),
  feature(Feature.SUBSCRIBE, { validModule: Main }),
];

/**
 * The card screen has static lists only, so there is no dynamic entrance that folding could hide.
 * `guideLocations` holds names that other code has to spell in the same way.
 */
export const CardLeftStaticBtnDatas: readonly EntranceButtonRow[] = [
  feature(Feature.CARD_INTRO, { guideLocations: ['CardFuncLocation'] }),
  feature(Feature.CARD_EXCHAGE),
  feature(Feature.CARD_HISTORY),
  feature(Feature.CARD_DIVINATION, { guideLocations: ['CardDivinationLocation'] }),
];

/**
 * CARD_PASS is the only entrance of the card screen that is tied to an activity; the rest are
 * features.
 */
export const CardRightStaticBtnDatas: readonly EntranceButtonRow[] = [
  event(Event.CARD_PASS, Run.ACTIVITY_TYPE_MATCH_CARD),
  feature(Feature.CARD_AD),
  feature(Feature.CARD_PACKAGE),
  feature(Feature.CARD_MARKET),
];
