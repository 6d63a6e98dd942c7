import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { GameModule } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import type { GameEvents } from '#framework/hooks/EventPayloads';
import { Logger } from '#framework/host/Logger';
import { BtnBgType, type ButtonSpineInfo, type EntranceButtonRow } from './ButtonDefine';
import { type Entrance, entranceOf } from './Entrance';
import { ButtonSpineInfoMap, ShowIconBgBtnTypeMap } from './looks';

/** Data of one entrance, for the views that show it. */
export abstract class BaseEntranceBtnData {
  private basePriority = 0;
  eventNames: readonly (keyof GameEvents)[];

  constructor(readonly data: EntranceButtonRow = {}) {
    this.eventNames = data.updateEvents ?? [];
  }

  /** Type of the entrance in `registerEntrance` and `looks.ts`. 0 if the entrance has no type. */
  protected get entranceType(): number {
    return 0;
  }

  protected get entrance(): Entrance | undefined {
    return entranceOf(this.entranceType);
  }

  abstract canShowCountDown(): boolean;
  abstract getCountDownInterval(): number;
  abstract getIconName(): string;
  /** Name of the picture with the entrance's title. */
  abstract getTitleName(): string;
  abstract onClickHandle(): void;

  get redDotType(): RedDotType {
    return this.entrance?.redDot ?? RedDotType.None;
  }

  /**
   * Entrances with a higher number come first. The number is lower if the event is over and the entrance has no red
   * dot.
   */
  get priority(): number {
    return this.showOverLabel() && !RedDotManager.getIsShowByTypes([this.redDotType])
      ? this.basePriority - 1
      : this.basePriority;
  }

  raisePriority(): void {
    this.basePriority++;
  }

  reducePriority(): void {
    this.basePriority--;
  }

  isVisible(): boolean {
    const module = Entry.getManager('TabBarManager')?.currentGameModule ?? GameModule.Main;
    return (module & (this.data.validModule ?? GameModule.All)) > 0 && this.canShow();
  }

  /** True if the entrance can be shown. An error in the code of a feature hides only the entrance of this feature. */
  canShow(): boolean {
    try {
      return this.entrance?.canShow() ?? false;
    } catch (error) {
      Logger.error(`Entrance ${this.entranceType} is hidden, because its canShow() has failed.`, error);
      return false;
    }
  }

  showOpenSoonLabel(): boolean {
    return false;
  }

  showOverLabel(): boolean {
    return false;
  }

  /** True if the entrance has an event type in `columns.ts`. */
  hasActivityData(): boolean {
    return false;
  }

  /** URL of a picture from the network. Empty by default. */
  getRemoteIconPath(): string {
    return '';
  }

  getSpineData(): ButtonSpineInfo | undefined {
    const usual = ButtonSpineInfoMap[this.entranceType];
    const figure = usual && { ...usual, ...this.entrance?.figure?.() };
    return figure?.fileName ? figure : undefined;
  }

  getShowIconBgType(): BtnBgType {
    return ShowIconBgBtnTypeMap[this.entranceType] ?? BtnBgType.NONE;
  }

  getBtnSelfBgName(): string {
    return '';
  }

  getBtnBgName(): string {
    const background = this.getShowIconBgType();
    if (background === BtnBgType.NORMAL) return 'icon_bg';
    return background === BtnBgType.CUSTOM ? this.getBtnSelfBgName() : '';
  }

  needBreathAnim(): boolean {
    return this.entrance?.pulses ?? false;
  }
}
