import { PackArrayModel, PayTagModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { TickManager } from '#framework/time/TickManager';

/** Ids of the pay tags in the table "payTags". A pay tag is a group of players who have spent similar amounts. */
export enum UserPayTypeID {
  BigPayUser = '1290003',
  MediumPayUser = '1290004',
  SmallPayUser = '1290005',
  LittlePayUser = '1290006',
  PotentialPayUser = '1290007',
  NoPayUser = '1290008',
}

export enum UserPayType {
  NONE = 0,
  UnPayUser = 1,
  PayUser = 2,
}

/**
 * A player becomes a VIP if the sum of their payments in yuan is in this range. The range is in the row `id` of
 * packArrays.tsv. If it is missing there, `defaultRange` is used.
 */
const VIP_RANGE = { id: '9990032', defaultRange: [2000, 99_999_999] } as const;

/** Finds the player's pay tag (see `UserPayTypeID`) and adds up the player's payments. Offers depend on the pay tag. */
@registerClass('PlayerPayTagManager')
export class PlayerPayTagManager extends BaseManager {
  /** Pay tag from the server, received at the login. */
  private static userPayTagId: string | undefined;

  /**
   * Pay tag from the server. If the table does not have it: `PotentialPayUser` on the player's first day, later
   * `LittlePayUser`.
   */
  static get userPayTag(): string {
    if (PlayerPayTagManager.userPayTagId && PlayerPayTagManager.isUserTagValid) return PlayerPayTagManager.userPayTagId;
    const isNew = TickManager.isTimeToday(player()?.firstLoginTime ?? 0);
    return isNew ? UserPayTypeID.PotentialPayUser : UserPayTypeID.LittlePayUser;
  }

  static set userPayTag(id: string) {
    PlayerPayTagManager.userPayTagId = id;
  }

  static get isUserTagValid(): boolean {
    return PayTagModel.getModelById(PlayerPayTagManager.userPayTagId ?? '') !== undefined;
  }

  /** Raises the player's payments to the sum that the server knows. The save may lack some payments. */
  static initUserRechargeAmount(cents: number): void {
    const save = player();
    if (save) save.userRechargeAmount = Math.max(save.userRechargeAmount, cents / 100);
  }

  static markVipUserTag(): void {
    const save = player();
    if (!save || save.vipUserData.isVip) return;
    const row = PackArrayModel.getModelById(VIP_RANGE.id)?.unlockprice.map(Number) ?? [];
    const [least = 0, most = 0] = row.length < 2 ? VIP_RANGE.defaultRange : row;
    const paid = save.userRechargeAmount;
    if (paid >= least && paid <= most) save.vipUserData.isVip = true;
  }

  override onInit(): void {
    const save = player();
    if (save && !(save.firstLoginTime > 0)) save.firstLoginTime = TickManager.timestamp;
  }

  /** Sum of the player's payments, in yuan. */
  get rechargeAmount(): number {
    return player()?.userRechargeAmount ?? 0;
  }

  addRechargeAmount(yuan: number): void {
    const save = player();
    if (save) save.userRechargeAmount += yuan;
  }

  getPayType(): UserPayType {
    return this.getPayTagModel()?.userType ?? UserPayType.PayUser;
  }

  getPayTagModel(): PayTagModel | undefined {
    return (
      PayTagModel.getModelById(PlayerPayTagManager.userPayTag) ?? PayTagModel.getModelById(UserPayTypeID.LittlePayUser)
    );
  }
}

const player = () => PlayerManager.instance?.userData.playerData;

declare module '#framework/classes/Statics' {
  interface Statics {
    PlayerPayTagManager: typeof PlayerPayTagManager;
  }
}
