import { Skeleton } from '#engine/components/Skeleton';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { PassReward } from '#pass/PassReward';

/** What the cat wears: a crown for the silver card, a cloak for the golden one. */
export function costume(): string {
  const pass = Entry.getController('PetPassCardViewController');
  const [crown, cloak] = [PassReward.Middle, PassReward.High].map((track) => pass?.getUnlockStateByType(track));
  if (crown && cloak) return 'BothHave';
  if (crown) return 'Crown';
  return cloak ? 'Cloak' : 'default';
}

/** The node "cat" of a screen: it changes its clothes as soon as they are bought. */
export class CostumedCat extends ChildView {
  static in(view: BaseView): CostumedCat | undefined {
    const node = view.boundNode.find('cat');
    if (!node) return undefined;
    const cat = new CostumedCat(view);
    cat.bindNode(node);
    return cat;
  }

  override onInit(): void {
    this.dress();
    this.addEventListener(EventName.PASSCAED_BUY_SUCCESS, () => this.dress());
  }

  get figure(): Skeleton | undefined {
    return this.boundNode.getComponent(Skeleton);
  }

  private dress(): void {
    if (this.figure) this.figure.skin = costume();
  }
}
