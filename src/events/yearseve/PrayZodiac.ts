import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { ChildView } from '#framework/views/ChildView';

/** Of a sign that is not chosen. */
const UNSELECTED_OPACITY = 166;
/** Of the whole cell of a sign that the player does not hold: those that can be chosen stand out. */
const MISSING_OPACITY = 110;

interface SignOptions {
  /** Else its picture is a secret. */
  readonly unLock?: boolean;
  /** It tells how many there are, and is pale until it is chosen. */
  readonly upValue?: boolean;
}

/** A sign of the zodiac that can be chosen. */
@registerClass('PrayZodiac')
export class PrayZodiac extends ChildView {
  modelId = '';
  select = false;
  /** What a tap does. */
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
