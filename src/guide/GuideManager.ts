import { GuideModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { hasRookieGuide, isInRookieChecker } from '#data/saveMoments';
import { inspection } from '#engine/inspection';
import { BaseManager } from '#framework/classes/BaseManager';
import { createInstance, nameOf, registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { blockInput } from '#framework/views/blockInput';
import { hideAndWait } from '#framework/views/hideAndWait';
import type { BaseGuideAction } from './BaseGuideAction';
import type { BaseGuideLocation } from './BaseGuideLocation';
import { GuideData } from './GuideData';
import { type Checker, guideByName } from './registerGuide';
import type { Target } from './registerLocation';
import { TargetWatch } from './TargetWatch';
import { RectMerge, TutorialOption, type TutorialParams } from './TutorialParams';
import './checkers';

/** Returns the targets of tutorial steps by their names. */
export interface IGuideDataSource {
  shape(name: string): Target;
}

/** Runs the actions of tutorial steps. */
export interface IGuideDelegate {
  execute(argument: unknown): Promise<unknown>;
}

const NO_CHANGE = '-1';
/** Maximum time for the overlay to open or close. */
const OVERLAY_TIMEOUT_SECONDS = 8;
/** Seconds after which a tutorial can start again if the player has not seen it. */
const RETRY_SECONDS = 3600;

const overlay = () => Entry.getController('TutorialViewController');

// Not attached in `onInit()`, because the answer is needed before a `GuideManager` exists.
hasRookieGuide.attach('guide', () => GuideModel.modelsArray.length > 0);

/** Starts tutorials and shows their steps, one tutorial at a time. */
@registerClass('GuideManager')
export class GuideManager extends BaseManager {
  /**
   * True if the current tutorial was already listed in the save when it started. Then `giveWithGuide` does not grant
   * its gift again.
   */
  isRestarted = false;
  private readonly dataSources = new Map<string, IGuideDataSource>();
  private readonly delegates = new Map<string, IGuideDelegate>();
  private readonly targetWatch = new TargetWatch();
  /**
   * Tutorials whose first step could not be shown, because a target was missing. Maps the tutorial's name to this step.
   */
  private readonly missedSteps = new Map<string, GuideData>();
  private runningData: GuideData | undefined;
  private runningChecker: string | undefined;

  override onInit(): void {
    isInRookieChecker.attach('guide', () => this.isInRookieChecker());
    inspection.provide('guide', () => this.runningData?.configId);
  }

  userLevel(): number {
    return PlayerManager.instance?.userData.playerData.level ?? 1;
  }

  levelLimit(): number {
    return packNumber('storeLevel');
  }

  isGuideLevelSatisfied(): boolean {
    return this.userLevel() < this.levelLimit();
  }

  isExecuting(): boolean {
    return this.runningData !== undefined;
  }

  isExecuteForceGuide(): boolean {
    return this.runningData?.configModel?.force ?? false;
  }

  isInRookieChecker(): boolean {
    return this.isRunning('RookieChecker');
  }

  isRookieLastGuide(): boolean {
    return this.isRunning('UnclaimedItemChecker');
  }

  /** True while the tutorial with this name is running. Still true while `GUIDE_END` is dispatched. */
  isRunning(name: string): boolean {
    return this.runningChecker === name;
  }

  getChecker(name: string): Checker | undefined {
    return guideByName(name)?.check;
  }

  /**
   * True if the save lists the tutorial as started, even if the player has not seen it. To know whether it can start
   * again, use `isGuideCheckerExecuted`.
   */
  hasBegun(name: string): boolean {
    return PlayerManager.instance?.userData.playerData.finishGuides.has(name) ?? false;
  }

  isCheckerSatisfied(name: string): boolean {
    return Boolean(this.getChecker(name)?.(name));
  }

  isGuideCheckerExecuted(name: string): boolean {
    if (this.missedSteps.get(name)?.lacksTarget === false) return false;
    const missedTime = PrefUtils.getInt(missedKey(name));
    if (missedTime && TickManager.timestamp - missedTime > RETRY_SECONDS) return false;
    return this.hasBegun(name);
  }

  isGuideExecuted(id: string): boolean {
    return this.getIncreaseGuideCount(id) > 0;
  }

  getIncreaseGuideCount(id: string): number {
    return PrefUtils.getInt(this.prefKeyForGuideId(id));
  }

  increaseGuideCount(id: string): void {
    PrefUtils.setInt(this.prefKeyForGuideId(id), this.getIncreaseGuideCount(id) + 1);
  }

  prefKeyForGuideId(id: string): string {
    return `com.game.new.guide.${id}`;
  }

  registerGuideDataSource(anchorName: string, source: IGuideDataSource): void {
    this.dataSources.set(anchorName, source);
  }

  getGuideDataSource(anchorName: string): IGuideDataSource | undefined {
    return this.dataSources.get(anchorName);
  }

  registerGuideDelegate(stepName: string, delegate: IGuideDelegate): void {
    this.delegates.set(stepName, delegate);
  }

  getGuideDelegate(stepName: string): IGuideDelegate | undefined {
    return this.delegates.get(stepName);
  }

  /** Tries to start a tutorial. Returns true if it has started. */
  checkGuideAndExecute(name: string, merge = RectMerge.None): boolean {
    const guide = guideByName(name);
    const checkResult = guide?.check(name);
    const first = checkResult === true ? guide?.row : checkResult;
    if (!first || !this.tryExecuteGuide(name, first, merge)) return false;
    Logger.info(`Execute guide process: ${name}`);
    EventManager.instance?.dispatchEvent(EventName.GUIDE_BEGIN, { force: this.isExecuteForceGuide() });
    this.finishGuide(name);
    return true;
  }

  /**
   * Shows the tutorial step with this ID. If there is no such step, ends the current tutorial. Does nothing for "-1".
   */
  executeGuideById(id: string): void {
    if (id === NO_CHANGE) return;
    const data = this.constructGuideData(id);
    if (data) void this.executeGuide(data);
    else this.finish();
  }

  /**
   * Called when the action of the step `from` has ended, to show the step `next`. Does nothing if there is no next step
   * and `from` is no longer the current step.
   */
  async showNextStep(from: GuideData | undefined, next: string): Promise<void> {
    if (this.runningData !== from && !this.rowOf(next)) return;
    // The targets may disappear from now on, also while a feature prepares the next step.
    this.targetWatch.stop();
    // `true` keeps the current touch, because the player may already have started the drag that the step has shown.
    await blockInput(() => Promise.race([hideAndWait(overlay()), delayPromise(OVERLAY_TIMEOUT_SECONDS)]), true);
    this.executeGuideById(next);
  }

  /** Ends the current tutorial. It can start again if it was registered with `canRestart`. */
  leave(): void {
    const name = this.runningChecker ?? '';
    this.finish();
    if (guideByName(name)?.canRestart) PlayerManager.instance?.userData.playerData.finishGuides.delete(name);
  }

  finishGuideById(id: string): void {
    if (this.runningData?.configId === id) this.finish();
  }

  finishGuide(name: string): void {
    this.missedSteps.delete(name);
    PlayerManager.instance?.userData.playerData.finishGuides.add(name);
    if (PrefUtils.getInt(missedKey(name))) PrefUtils.setInt(missedKey(name), 0);
  }

  private get isInLastStep(): boolean {
    const { actions = [], configModel } = this.runningData ?? {};
    return actions.some(({ isExecuting }) => isExecuting) && !this.rowOf(configModel?.next ?? '');
  }

  private rowOf(id: string): GuideModel | undefined {
    return id && id !== NO_CHANGE && id !== '0' ? GuideModel.getModelById(id) : undefined;
  }

  private constructGuideData(id: string): GuideData | undefined {
    const row = this.rowOf(id);
    if (!row) return undefined;
    const actions: [BaseGuideAction, readonly string[]][] = [];
    const locations = row.locations.flatMap((token) => {
      const [stem = '', ...args] = token.split('_');
      const location = createInstance<BaseGuideLocation>(`${stem}Location`, id, this);
      location?.onInit(...args);
      return location ?? [];
    });
    for (const token of row.action) {
      const [stem = '', ...args] = token.split('_');
      const action = createInstance<BaseGuideAction>(`${stem}Action`, id, this);
      if (action) actions.push([action, args]);
      else if (stem) Logger.warn(`Tutorial step ${id} needs the action "${stem}", which is not registered.`);
    }
    const data = new GuideData(
      id,
      locations,
      actions.map(([action]) => action),
    );
    for (const [action, args] of actions) action.prepare(data, ...args);
    return data;
  }

  private tryExecuteGuide(checker: string, id: string, merge: RectMerge): boolean {
    const data = this.constructGuideData(id);
    const row = data?.configModel;
    if (!data || !row) return false;
    // The last step of a tutorial can open a page with its own tutorial. If the new tutorial starts with a forced step,
    // the old one ends first.
    if (row.force && this.isInLastStep) this.finish();
    const running = this.runningData?.configModel;
    if (running?.force) {
      Logger.debug(`There is a force guide ${running.id} running, can't execute new guide: ${id}.`);
      return false;
    }
    if (running && !row.force && row.priority <= running.priority) return false;
    data.rectMerge = merge;
    this.runningChecker = checker;
    this.isRestarted = this.hasBegun(checker);
    void this.executeGuide(data);
    return true;
  }

  /** Shows a tutorial step. If this fails, ends the tutorial, so that the player is not locked out. */
  private async executeGuide(data: GuideData): Promise<void> {
    try {
      await this.run(data);
    } catch (error) {
      Logger.error(`Tutorial step ${data.configId} has failed.`, error);
      if (this.runningData === data) this.finish();
    }
  }

  private async run(data: GuideData): Promise<void> {
    const { configId: id, configModel: row } = data;
    if (this.getIncreaseGuideCount(id) === 0) trackEvent('GuideNew', { guide_id: id });
    this.runningData = data;
    this.targetWatch.begin();
    if (!data.actions.every((action) => action.satisfy())) {
      this.finish();
      return;
    }
    this.increaseGuideCount(id);
    if (data.option === TutorialOption.None) {
      this.finish();
      return;
    }
    Logger.info(`Execute guide: ${id}, force: ${row?.force}`);
    const show = () => this.show(data);
    // Blocks touches until a forced step is visible, so that the player can't change its target in the meantime.
    await (row?.force ? blockInput(show) : show());
  }

  private async show(data: GuideData): Promise<void> {
    const { configId: id, configModel: row } = data;
    await Promise.allSettled(data.actions.map((action) => action.beforeShowTutorialPromise()));
    if (this.runningData !== data) return;
    const canBeDone = (await this.targetWatch.waitForTargets(data)) && !(row?.force && data.actions.length === 0);
    if (this.runningData !== data) return;
    if (!canBeDone) {
      this.endUnseen(data, 'its target is not on the screen');
      return;
    }
    const opened = openOverlay(data.toTutorialParams());
    EventManager.instance?.dispatchEvent(EventName.GUIDE_STEP, { step: id });
    const isOpen = await opened;
    if (this.runningData !== data) return;
    if (isOpen) this.watchTargets(data);
    else this.endUnseen(data, 'its overlay could not be opened');
  }

  private watchTargets(data: GuideData): void {
    this.targetWatch.start(
      data,
      () => overlay()?.getView()?.updateTargets(data.toTutorialParams()),
      () => this.endBecause(data, 'its target has disappeared'),
    );
  }

  /** Ends the tutorial because the step can't be shown. If it is the first step, the tutorial can start again later. */
  private endUnseen(data: GuideData, reason: string): void {
    const name = this.runningChecker;
    if (name && guideByName(name)?.row === data.configId) {
      PrefUtils.setInt(missedKey(name), TickManager.timestamp);
      if (data.lacksTarget) this.missedSteps.set(name, data);
    }
    this.endBecause(data, reason);
  }

  private endBecause(data: GuideData, reason: string): void {
    if (this.runningData !== data) return;
    // The target of a hint often disappears when the player continues to play. So this is a warning only for forced
    // steps.
    const tell = data.configModel?.force ? Logger.warn : Logger.info;
    tell(`Tutorial step ${data.configId} ends: ${reason}.`);
    this.finish();
  }

  private finish(): void {
    const { runningChecker, runningData } = this;
    if (!runningData) return;
    Logger.info(`Finish Guide: ${runningChecker ?? nameOf(this)}`);
    const force = runningData.configModel?.force ?? false;
    this.runningData = undefined;
    this.targetWatch.stop();
    void hideAndWait(overlay());
    EventManager.instance?.dispatchEvent(EventName.GUIDE_END, { force });
    // A listener may have started the next tutorial.
    if (!this.runningData) this.runningChecker = undefined;
    if (force) PlayerManager.sync();
  }
}

const missedKey = (name: string): string => `com.game.guide.missed.${name}`;

function openOverlay(params: TutorialParams): Promise<boolean> {
  const controller = overlay();
  if (!controller) return Promise.resolve(false);
  const opened = new Promise<void>((done) => controller.showView(params, () => done()));
  return Promise.race([opened, delayPromise(OVERLAY_TIMEOUT_SECONDS)]).then(
    () => controller.getView()?.isActive() ?? false,
  );
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.GUIDE_BEGIN]: { readonly force: boolean };
    [EventName.GUIDE_STEP]: { readonly step: string };
    [EventName.GUIDE_END]: { readonly force: boolean };
  }
}
