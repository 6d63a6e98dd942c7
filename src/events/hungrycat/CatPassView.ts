import { Entry } from '#framework/Entry';
import { BasePassCardView } from '#pass/screen/BasePassCardView';
import { CostumedCat } from './CostumedCat';

/** The pass of the cat, which wears what was bought. */
export abstract class CatPassView extends BasePassCardView {
  override onInit(): void {
    super.onInit();
    CostumedCat.in(this);
  }

  protected override async announce(level: number): Promise<void> {
    await Entry.getController('PetUpgradeViewController')?.showViewWithLevel(level);
  }
}
