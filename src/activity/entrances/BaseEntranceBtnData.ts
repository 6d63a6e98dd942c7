import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { Entry } from '#framework/Entry';
import type { EventPayloads } from '#framework/EventPayloads';
import { GameModule } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { BtnBgType, type ButtonSpineInfo, type EntranceButtonRow } from './ButtonDefine';
import { type Entrance, entranceOf } from './Entrance';
import { ButtonSpineInfoMap, ShowIconBgBtnTypeMap } from './looks';

/** One entrance as its views see it: everything is asked anew, nothing is kept. */
export abstract class BaseEntranceBtnData {
  private rank = 0;
  eventNames: readonly (keyof EventPayloads)[];

  constructor(readonly data: EntranceButtonRow = {}) {
    this.eventNames = data.updateEvents ?? [];
  }

  /** Under this number its feature registers it, and its looks stand in the tables; 0 has neither. */
  protected get entranceType(): number {
    return 0;
  }

  protected get entrance(): Entrance | undefined {
    return entranceOf(this.entranceType);
  }

  abstract canShowCountDown(): boolean;
  /** Seconds. */
  abstract getCountDownInterval(): number;
  abstract getIconName(): string;
  /** The picture of its name: nobody knows twenty events by their medals. */
  abstract getTitleName(): string;
  abstract onClickHandle(): void;

  get redDotType(): RedDotType {
    return this.entrance?.redDot ?? RedDotType.None;
  }

  /** Higher ones stand first; equal ones keep the order of their column. What is over and holds nothing more stands last. */
  get priority(): number {
    return this.showOverLabel() && !RedDotManager.getIsShowByTypes([this.redDotType]) ? this.rank - 1 : this.rank;
  }

  raisePriority(): void {
    this.rank++;
  }

  reducePriority(): void {
    this.rank--;
  }

  isVisible(): boolean {
    const module = Entry.getManager('TabBarManager')?.currentGameModule ?? GameModule.Main;
    return (module & (this.data.validModule ?? GameModule.All)) > 0 && this.canShow();
  }

  /** A feature that fails hides its own entrance, not the column. */
  canShow(): boolean {
    try {
      return this.entrance?.canShow() ?? false;
    } catch (error) {
      Logger.error(`Whether entrance ${this.entranceType} may show could not be told.`, error);
      return false;
    }
  }

  showOpenSoonLabel(): boolean {
    return false;
  }

  showOverLabel(): boolean {
    return false;
  }

  /** Its time is that of a live event. */
  hasActivityData(): boolean {
    return false;
  }

  /** Nobody's picture comes from the network yet. */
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
    const plate = this.getShowIconBgType();
    if (plate === BtnBgType.NORMAL) return 'icon_bg';
    return plate === BtnBgType.CUSTOM ? this.getBtnSelfBgName() : '';
  }

  needBreathAnim(): boolean {
    return this.entrance?.pulses ?? false;
  }
}
