import { BaseManager } from '#framework/BaseManager';
import { Entry } from '#framework/Entry';
import { SDKManager } from '#platform/SDKManager';

const isPlayable = (event: { readonly isPlayable: boolean } | undefined): boolean => event?.isPlayable ?? false;

/** The orders' own names for which live events take part in them: the events themselves know. */
export abstract class EventFlags extends BaseManager {
  get hasPay(): boolean {
    return SDKManager.Pay.hasPay;
  }

  get isMainPassCardValid(): boolean {
    return isPlayable(Entry.getController('MainPassCardViewController'));
  }

  get isLoverPassCardValid(): boolean {
    return isPlayable(Entry.getController('LoverPassCardViewController'));
  }

  get isChefPassCardValid(): boolean {
    return isPlayable(Entry.getController('ChefController'));
  }

  get isWorkshopPassValid(): boolean {
    return this.hasPay && isPlayable(Entry.getController('WorkshopController'));
  }

  get isChristmasValid(): boolean {
    return isPlayable(Entry.getController('ChristmasController'));
  }

  get isGoldenPigValid(): boolean {
    return isPlayable(Entry.getController('GoldenPigController'));
  }

  get isChefExchangePowerValid(): boolean {
    return this.isChefPassCardValid && Entry.getController('ChefController')?.isParticipated === true;
  }
}
