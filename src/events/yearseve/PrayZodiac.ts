import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { ChildView } from '#framework/views/ChildView';

/** Opacity of a sign that is not selected, from 0 to 255. Only used if `upValue` is true. */
const UNSELECTED_OPACITY = 166;
/** Opacity of the whole cell if the player does not have the sign. Only used if `upValue` is true. */
const MISSING_OPACITY = 110;

interface SignOptions {
  /** False to show a placeholder instead of the sign's picture. True by default. */
  readonly unLock?: boolean;
  /** True to show how many of this sign the player has, and to dim the sign until it is selected. True by default. */
  readonly upValue?: boolean;
}

/** Cell with a zodiac sign. It can show that the sign is selected. */
@registerClass('PrayZodiac')
export class PrayZodiac extends ChildView {
  modelId = '';
  select = false;
  clickFunction: (() => void) | undefined;
  private options: SignOptions = {};

  override onInit(): void {
    this.addClickEventListenerByName('icon', () => this.clickFunction?.());
  }

  upData(zodiacId: string, look: SignOptions = {}): void {
    this.modelId = zodiacId;
    this.options = look;
    this.setSelect(false);
  }

  setSelect(select: boolean): void {
    this.select = select;
    this.refreshUI();
  }

  refreshUI(): void {
    const { unLock = true, upValue = true } = this.options;
    const icon = this.getComponentWithName('icon', Sprite);
    if (!(unLock && icon?.setFrameByName(`z${this.modelId}`))) icon?.setFrameByName('unknown');
    const opacity = this.getComponentWithName('icon', Opacity);
    if (opacity) opacity.opacity = upValue && !this.select ? UNSELECTED_OPACITY : 255;
    this.setNodeActive('select', this.select);
    const count = upValue ? (Entry.getController('YearsEveController')?.getZodiacCountById(this.modelId) ?? 0) : 0;
    this.setText('value', count > 0 ? count : '');
    const cell = this.boundNode.getComponent(Opacity);
    if (cell) cell.opacity = upValue && count <= 0 ? MISSING_OPACITY : 255;
  }
}
