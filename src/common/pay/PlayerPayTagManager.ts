import { PackArrayModel, PayTagModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { BaseManager } from '#framework/BaseManager';
import { registerClass } from '#framework/registry';
import { TickManager } from '#framework/TickManager';

/** Rows of "payTags". */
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

/** The least and the most that a VIP has paid, in yuan. */
const VIP_RANGE = { id: '9990032', usual: [2000, 99_999_999] } as const;

/** Knows how much the player pays: the server sorts everybody into a tag, and offers differ by it. */
@registerClass('PlayerPayTagManager')
export class PlayerPayTagManager extends BaseManager {
  /** As the server said at the login. */
  private static userPayTagId: string | undefined;

  /** The tag that counts: without one of the server, that of a newcomer or of a small payer. */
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

  /** The server knows of payments that this save has not seen. */
  static initUserRechargeAmount(cents: number): void {
    const save = player();
    if (save) save.userRechargeAmount = Math.max(save.userRechargeAmount, cents / 100);
  }

  static markVipUserTag(): void {
    const save = player();
    if (!save || save.vipUserData.isVip) return;
    const row = PackArrayModel.getModelById(VIP_RANGE.id)?.unlockprice.map(Number) ?? [];
    const [least = 0, most = 0] = row.length < 2 ? VIP_RANGE.usual : row;
    const paid = save.userRechargeAmount;
    if (paid >= least && paid <= most) save.vipUserData.isVip = true;
  }

  override onInit(): void {
    const save = player();
    if (save && !(save.firstLoginTime > 0)) save.firstLoginTime = TickManager.timestamp;
  }

  /** In yuan. */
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

declare module '#framework/Managers' {
  interface Managers {
    PlayerPayTagManager: PlayerPayTagManager;
  }
}

declare module '#framework/Statics' {
  interface Statics {
    PlayerPayTagManager: typeof PlayerPayTagManager;
  }
}
