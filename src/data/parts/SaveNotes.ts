import { Logger } from '#framework/host/Logger';

/** A reward in its stored form. */
interface NotedReward {
  readonly type: number;
  readonly itemId: string;
  readonly amount: number;
}

/** src/platform/pay/payments.ts explains the states. */
export type PaymentState = 'started' | 'doubted' | 'paid' | 'listed' | 'delivered';

export interface Payment {
  /** Id of the order. A random id until the game server has created an order. */
  readonly id: string;
  readonly pointType: number;
  /** Id of the goods. */
  readonly pid: string;
  readonly state: PaymentState;
  /** Unix time in seconds of the last report about this payment. */
  readonly time: number;
  /** True if the player pays in a chat, where the game server creates the order later. */
  readonly isInChat?: boolean;
  /** Set for payments to WeChat until the game server has sold the goods. */
  readonly topUp?: TopUp;
}

/** A payment to WeChat. */
export type TopUpPayment = Payment & { readonly topUp: TopUp };

interface TopUp {
  /** Price in WeChat's coins. */
  readonly coins: number;
  /** Contents of the goods that the player has chosen. */
  readonly rewards?: readonly NotedReward[] | undefined;
}

/** Amounts by the number of their resource type. */
type Amounts = Readonly<Record<string, number>>;

/** Text with which a stored note begins. No id in the same list begins with it. */
const START = '{';

/**
 * Facts for which the save has no field of their own. A server that stores a save field by field would lose unknown
 * fields, and then refuse the next upload because of its digest. So the notes are stored as one text in the list
 * `sendId` of the save, which nothing else uses.
 */
export class SaveNotes {
  /**
   * Ids of event runs that are over and settled, so that no reward is granted twice. "<id>:spent" means that the
   * resources of the run were removed.
   */
  leftRuns: string[] = [];
  /** Rewards that were granted but not shown yet. An automatic window will show them to the player. */
  untold: readonly NotedReward[] = [];
  /** How many unspent event tools the player has bought, by resource type. */
  boughtTools: Record<number, number> = {};
  /**
   * How many event tools have expired without a refund, by resource type. A purchase that is delivered late can show
   * that some of them were bought.
   */
  expiredTools: Record<number, number> = {};
  /** Types of the events to which the records of passes belong, by the id of the event run. */
  passTypes: Record<string, number> = {};
  /** Unix times in seconds at which a track was last ordered, by the id of the event run. */
  trackOrders: Record<string, number> = {};
  /** Payments of the last days, oldest first. Only src/platform/pay/payments.ts changes them. */
  payments: readonly Payment[] = [];
  /** Current event run of each cup, and the points that the player had before it. The ranking does not count them. */
  rankedCups: Record<string, { readonly run: string; readonly before: number }> = {};
  /** Ids of the reward bundles that the player has bought in the current match of the candy town, by building. */
  townGifts: Readonly<Record<number, string>> = {};
  /** Id of the event run to which the achievements of the cups belong. */
  cupRun = '';
  /**
   * Resources of rewards that the player has claimed, but that are not in the save yet, by the name of the claim, such as
   * "vip:20604". The server may have granted them in a response that was lost.
   */
  claimedRewards: Record<string, Amounts> = {};
  /**
   * Copy of the amounts of these resources. The server does not change it, so the difference to the real amounts is what
   * the server has added.
   */
  claimedResources: Amounts = {};
  /** Kitchen energy that was left at the end of a cooking contest. The player can exchange it for stars. */
  kitchenEnergy = 0;
  /** Records of live events that the game server does not know, by name. Events create them with `notedRecord`. */
  eventRecords: Record<string, { readonly activityId: string }> = {};

  static read(texts: readonly string[]): SaveNotes {
    const notes = new SaveNotes();
    const text = texts.find(isNote);
    try {
      if (text) Object.assign(notes, JSON.parse(text));
    } catch (error) {
      Logger.error('The notes in the save cannot be read.', error);
    }
    return notes;
  }

  /** Call this before the notes are stored. `held` are the amounts in the save. */
  copyClaimedResources(held: ReadonlyMap<number, number>): void {
    const types = Object.values(this.claimedRewards).flatMap((reward) => Object.keys(reward));
    this.claimedResources = Object.fromEntries(types.map((type) => [type, held.get(Number(type)) ?? 0]));
  }

  /** Removes the claimed rewards that the server has added to the save. Call this after the notes were loaded. */
  removeAddedRewards(held: ReadonlyMap<number, number>): void {
    const isMissing = ([type, amount]: [string, number]) =>
      (held.get(Number(type)) ?? 0) < (this.claimedResources[type] ?? 0) + amount;
    this.claimedRewards = Object.fromEntries(
      Object.entries(this.claimedRewards).filter(([, reward]) => Object.entries(reward).some(isMissing)),
    );
  }

  /** Returns the texts to store. Leaves out values that have not changed. */
  write(): readonly string[] {
    const initialValues = new Map(Object.entries(new SaveNotes()));
    const isChanged = ([name, value]: [string, unknown]) =>
      JSON.stringify(value) !== JSON.stringify(initialValues.get(name));
    const changed = Object.entries(this).filter(isChanged);
    return changed.length ? [JSON.stringify(Object.fromEntries(changed))] : [];
  }
}

export const isNote = (text: string): boolean => text.startsWith(START);
