import type { Tables, Texts } from '../loadTables';
import { letters } from '../mails';
import { checkBoardExtras } from './boardExtras';
import { checkBundles } from './bundles';
import { checkCalendar } from './calendar';
import { checkCardOrders, checkCardPass, checkCards } from './cards';
import type { Code } from './code';
import { checkColumns, checkColumnsPage, readColumnsPage } from './columns';
import { checkDailyTasks } from './dailyTasks';
import { checkBingo } from './events/bingo';
import { checkCandyTown } from './events/candyTown';
import { checkCups } from './events/cups';
import { checkDiceTrip } from './events/diceTrip';
import { checkDreamPath } from './events/dreamPath';
import { checkFanMeeting } from './events/fanMeeting';
import { checkFireflies } from './events/fireflies';
import { checkGemMine } from './events/gemMine';
import { checkGoldenPig } from './events/goldenPig';
import { checkKitchen, checkKitchenBoard } from './events/kitchen';
import { checkEventPacks } from './events/packs';
import { checkPots } from './events/pots';
import { checkRaces } from './events/races';
import { checkScratchCards } from './events/scratchCards';
import { checkContest, checkWorkshop } from './events/timedOrders';
import { checkWheel } from './events/wheel';
import { checkZodiac } from './events/zodiac';
import { checkIds } from './files';
import { checkFirstBoard } from './firstBoard';
import { checkGuides } from './guides';
import { type Inspection, inspect } from './Inspection';
import { checkItems } from './items';
import { checkLetters, checkRewards } from './letters';
import { checkLines } from './lines';
import { findMakers, type Making } from './making';
import { checkNamed } from './named';
import { checkOrderIds, checkOrders } from './orders';
import { checkPasses, checkPassOrders } from './passes';
import { checkLeague, checkRankings } from './rankings';
import { checkFurniture, checkLevels, checkRooms } from './rooms';
import { checkFunds } from './store/funds';
import { checkGifts } from './store/gifts';
import { checkLittleStall } from './store/littleStall';
import { checkPaidGoods } from './store/paidGoods';
import { checkPrices, checkPurse } from './store/prices';
import { checkPacks, checkPiggyBank, checkShelves } from './store/shelves';
import { checkStorePrices } from './store/storePrices';
import { checkTickets } from './store/tickets';
import { checkCommissions, checkEventRooms, checkTalks, checkThemes } from './story';
import { checkShownTexts, checkTexts } from './texts';

/** Rules for tables. Add new ones here. */
const RULES: readonly ((inspection: Inspection, making: Making) => void)[] = [
  checkIds,
  checkColumns,
  checkLines,
  checkOrders,
  checkOrderIds,
  checkLevels,
  checkRooms,
  checkFurniture,
  checkBundles,
  checkFirstBoard,
  checkBoardExtras,
  checkThemes,
  checkTalks,
  checkCommissions,
  checkEventRooms,
  checkCards,
  checkCardOrders,
  checkCardPass,
  checkPasses,
  checkPassOrders,
  checkDailyTasks,
  checkRankings,
  checkLeague,
  checkRewards,
  checkCalendar,
  checkKitchen,
  checkKitchenBoard,
  checkEventPacks,
  checkDiceTrip,
  checkWorkshop,
  checkContest,
  checkCandyTown,
  checkFireflies,
  checkGemMine,
  checkPots,
  checkFanMeeting,
  checkRaces,
  checkDreamPath,
  checkWheel,
  checkGoldenPig,
  checkZodiac,
  checkBingo,
  checkScratchCards,
  checkCups,
  checkGifts,
  checkPrices,
  checkPurse,
  checkStorePrices,
  checkPaidGoods,
  checkTickets,
  checkShelves,
  checkPacks,
  checkPiggyBank,
  checkLittleStall,
  checkFunds,
];

export interface World {
  readonly tables: Tables;
  readonly texts: Texts;
  readonly code: Code;
  /** Folder with the pictures of items. Without it, pictures are not checked. */
  readonly pictures?: string;
}

/** Returns a message for each problem in the tables and texts. It starts with the location of the problem. */
export function brokenRules({ tables, texts, code, pictures = '' }: World): readonly string[] {
  const problems = new Set<string>();
  const inspection = inspect(tables, texts, problems);
  const making = findMakers(inspection);
  checkItems(inspection, pictures);
  checkNamed(code, inspection);
  checkGuides(code, inspection);
  checkLetters(letters, inspection);
  for (const check of RULES) check(inspection, making);
  checkShownTexts(code, inspection);
  checkTexts(code, inspection);
  checkColumnsPage(readColumnsPage(), inspection);
  return [...problems];
}
