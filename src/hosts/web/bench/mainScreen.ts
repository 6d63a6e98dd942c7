import { Container } from 'pixi.js';
import * as columns from '#activity/entrances/columns';
import { registerEntrance } from '#activity/entrances/Entrance';
import { engine } from '#engine/Engine';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { ClientActivityType as Event, EventName, ClientButtonType as Feature } from '#framework/constants/GameEnum';
import { EventManager } from '#framework/hooks/EventManager';
import { MainUI } from '#framework/views/MainUI';
import { WebHost } from '../WebHost';
import { barePicture, stepFigures } from './barePicture';
import { countDraws } from './timing';

const FRAME = 1 / 60;
/** Time for the pictures and animations of the entrances to load. */
const ENTRANCE_DELAY_MS = 2000;

/** Ten entrances, with the name of their animation if they have one. */
const ENTRANCES: ReadonlyMap<number, string | undefined> = new Map<number, string | undefined>([
  [Feature.PIGGY_BANK, undefined],
  [Event.THREE_GIFT_PACK_ONE, 'icon_three_26'],
  [Event.LITTLE_SHOP, 'littlestall'],
  [Event.WEEK_LOOP_GIFT, 'weekbike'],
  [Feature.LEVEL_GIFT, undefined],
  [Event.SIGN_IN, undefined],
  [Feature.RETURNING, undefined],
  [Feature.MAIN_LINE_BP, undefined],
  [Feature.GROWTH_FUND, undefined],
  [Feature.WEEKLY_PASS, undefined],
]);

/** Measures the main screen of the running game, for `npm run bench`. */
export class MainScreenBench {
  private bare = new Container();

  private constructor(private readonly host: WebHost) {}

  static async open(withEntrances: boolean): Promise<MainScreenBench> {
    const { host } = engine;
    if (!(host instanceof WebHost)) throw new Error('The main screen is measured in a browser.');
    // Hides the layer of windows, because automatic windows would cover the screen.
    const windows = MainUI.uiContainerForLayer(ViewLayer.Popup);
    if (windows) windows.active = false;
    await show(withEntrances ? ENTRANCES : new Map());
    const bench = new MainScreenBench(host);
    bench.copyPicture();
    return bench;
  }

  countDraws(): number {
    return countDraws(this.host.renderer.pixi.gl, () => this.runGame(1));
  }

  runGame(frames: number): void {
    for (let frame = 0; frame < frames; frame++) {
      this.host.renderer.invalidate();
      engine.step(FRAME);
    }
  }

  /** Draws the copy of the main screen with plain PixiJS, including the animations of its skeletons. */
  runBare(frames: number): void {
    for (let frame = 0; frame < frames; frame++) {
      stepFigures(this.bare, FRAME);
      this.host.renderer.pixi.render({ container: this.bare });
    }
  }

  /** Makes the canvas one pixel large, so that the time of the graphics card is not measured. */
  stopPainting(): void {
    this.host.canvas.width = 1;
    this.host.canvas.height = 1;
  }

  private copyPicture(): void {
    this.runGame(1);
    const view = engine.root.view as Container;
    const world = view.parent as Container;
    this.bare = new Container({ position: world.position, scale: world.scale });
    this.bare.addChild(barePicture(view));
  }
}

/** Shows these entrances beside the room and hides all others there. */
async function show(shown: ReadonlyMap<number, string | undefined>): Promise<void> {
  const { MainLeftStaticBtnDatasA, MainLeftDynamicBtnDatasA, MainRightStaticBtnDatas, MainRightDynamicBtnDatas } =
    columns;
  const rows = [
    ...MainLeftStaticBtnDatasA,
    ...MainLeftDynamicBtnDatasA,
    ...MainRightStaticBtnDatas,
    ...MainRightDynamicBtnDatas,
  ];
  for (const { clientActivityType, clientButtonType } of rows) {
    const type = clientActivityType ?? clientButtonType;
    if (type === undefined) continue;
    const fileName = shown.get(type);
    registerEntrance(type, {
      canShow: () => shown.has(type),
      onClick: () => undefined,
      countDown: () => 3600,
      ...(fileName && { figure: () => ({ fileName }) }),
    });
  }
  EventManager.instance?.dispatchEvent(EventName.UPDATE_BUTTONS);
  await new Promise((done) => setTimeout(done, ENTRANCE_DELAY_MS));
}
