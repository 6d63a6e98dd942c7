import { Entry } from '#framework/Entry';
import { BasePassCardView } from '#pass/screen/BasePassCardView';
import { CostumedCat } from './CostumedCat';

/** Page of the cat's pass. The cat wears the clothes that were bought with the pass. */
export abstract class CatPassView extends BasePassCardView {
  override onInit(): void {
    super.onInit();
    CostumedCat.createFor(this);
  }

  protected override async announceLevel(level: number): Promise<void> {
    await Entry.getController('PetUpgradeViewController')?.showViewWithLevel(level);
  }
}
