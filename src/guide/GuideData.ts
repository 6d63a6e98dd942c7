import { GuideModel } from '#config/generated/models';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { Rect } from '#engine/math';
import type { BaseGuideAction } from './BaseGuideAction';
import type { BaseGuideLocation } from './BaseGuideLocation';
import {
  centerOf,
  isEmptyShape,
  RectMerge,
  type Shape,
  TutorialOption,
  type TutorialParams,
  union,
} from './TutorialParams';

/**
 * True if the middle of the target is on the screen. False for the position (0, 0), which views return if they can't
 * find the target.
 */
function isOnScreen(shape: Shape): boolean {
  const { x, y } = centerOf(shape);
  const { width, height } = engine.screen.visibleSize;
  return x > 0 && x <= width && y > 0 && y <= height;
}

/** One tutorial step while it runs: its targets, its actions, and the data for the overlay. */
export class GuideData {
  rectMerge = RectMerge.None;
  private params: TutorialParams | undefined;

  constructor(
    readonly configId: string,
    readonly locations: readonly BaseGuideLocation[],
    readonly actions: readonly BaseGuideAction[],
  ) {}

  get configModel(): GuideModel | undefined {
    return GuideModel.getModelById(this.configId);
  }

  get option(): number {
    return (this.configModel?.display ?? []).reduce((all, bit) => all | bit, TutorialOption.None);
  }

  /** True if fewer targets are on the screen than the step needs. */
  get lacksTarget(): boolean {
    const pointsAtSomething = this.configModel?.locations.some(Boolean) ? 1 : 0;
    const neededCount = Math.max(pointsAtSomething, ...this.actions.map(({ targetCount }) => targetCount));
    return this.findTargets().filter(({ shape }) => !isEmptyShape(shape) && isOnScreen(shape)).length < neededCount;
  }

  /** Scrolls to the targets if the step is forced, or if one of its actions needs a target. */
  async bringIntoView(): Promise<void> {
    const needsTargets = this.configModel?.force || this.actions.some(({ targetCount }) => targetCount > 0);
    await Promise.allSettled(needsTargets ? this.locations.map((target) => target.bringIntoView()) : []);
  }

  get lastParams(): TutorialParams | undefined {
    return this.params;
  }

  /** Returns the data for the overlay, with the target positions from the last measurement. */
  toTutorialParams(): TutorialParams {
    this.params ??= this.measure();
    return this.params;
  }

  clearTutorialParams(): void {
    this.params = undefined;
  }

  private findTargets(): { shape: Shape; delta: Point }[] {
    return this.locations.flatMap((location) => {
      const own = location.shape();
      const { delta } = location;
      return [...location.subLocations(), ...(own ? [own] : [])].map((shape) => ({ shape, delta }));
    });
  }

  private measure(): TutorialParams {
    const row = this.configModel;
    const foundTargets = this.findTargets();
    const [first, second] = foundTargets.map(({ shape, delta }) => {
      const { x, y } = centerOf(shape);
      return { x: x + delta.x, y: y + delta.y };
    });
    const shapes = foundTargets.map(({ shape }) => shape);
    const merged =
      this.rectMerge === RectMerge.Union ? union(shapes.filter((shape) => shape instanceof Rect)) : undefined;
    const forEachAction = (run: (action: BaseGuideAction) => void) => () => this.actions.forEach(run);
    return {
      option: this.option,
      overlay: row?.overlay ?? false,
      overlayAlpha: row?.overlayAlpha ?? 0,
      blockEvent: row?.force ?? false,
      clickAtLocation: first ?? { x: 0, y: 0 },
      dragEndLocation: second ?? first ?? { x: 0, y: 0 },
      npcLocation: { x: 0, y: row?.npclocation[1] ?? 0 },
      npcImage: this.actions.find(({ imageName }) => imageName)?.imageName ?? '',
      npcSpeakLanguage: row?.npcLang ?? '',
      npcLanguageParams: row?.npcLangParams ?? [],
      npcSpine: row?.npc ?? 0,
      holes: merged ? [merged] : shapes,
      targets: shapes,
      onTutorialTouch: (point) => forEachAction((action) => action.onTutorialTouch(point))(),
      onTutorialDragStart: (start) => forEachAction((action) => action.onTutorialDragStart(start))(),
      onTutorialDragMove: (start, current, delta) =>
        forEachAction((action) => action.onTutorialDragMove(start, current, delta))(),
      onTutorialDragEnd: (start, end) => forEachAction((action) => action.onTutorialDragEnd(start, end))(),
      onTutorialRunActions: (auto) => forEachAction((action) => action.onTutorialRunActions(auto))(),
    };
  }
}
