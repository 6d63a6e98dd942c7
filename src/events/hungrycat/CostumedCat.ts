import { Skeleton } from '#engine/components/Skeleton';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { PassReward } from '#pass/PassReward';

/**
 * Returns the name of the cat's skin. The cat wears a crown if the middle track of the pass is bought, and a cloak if
 * the high track is bought.
 */
export function costumeSkin(): string {
  const pass = Entry.getController('PetPassCardViewController');
  const [crown, cloak] = [PassReward.Middle, PassReward.High].map((track) => pass?.getUnlockStateByType(track));
  if (crown && cloak) return 'BothHave';
  if (crown) return 'Crown';
  return cloak ? 'Cloak' : 'default';
}

/** The cat in the node "cat" of a view. Its clothes are updated after a purchase. */
export class CostumedCat extends ChildView {
  static createFor(view: BaseView): CostumedCat | undefined {
    const node = view.boundNode.find('cat');
    if (!node) return undefined;
    const cat = new CostumedCat(view);
    cat.bindNode(node);
    return cat;
  }

  override onInit(): void {
    this.updateSkin();
    this.addEventListener(EventName.PASSCAED_BUY_SUCCESS, () => this.updateSkin());
  }

  get figure(): Skeleton | undefined {
    return this.boundNode.getComponent(Skeleton);
  }

  private updateSkin(): void {
    if (this.figure) this.figure.skin = costumeSkin();
  }
}
