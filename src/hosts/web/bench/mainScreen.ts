import { Container } from 'pixi.js';
import * as columns from '#activity/entrances/columns';
import { registerEntrance } from '#activity/entrances/Entrance';
import { engine } from '#engine/Engine';
import { EventManager } from '#framework/EventManager';
import { ClientActivityType as Event, EventName, ClientButtonType as Feature } from '#framework/GameEnum';
import { WebHost } from '../WebHost';
import { barePicture, stepFigures } from './barePicture';
import { countDraws, race, withoutPainting } from './timing';

/** The main screen of the running game with so many entrances; times are milliseconds of script per frame. */
export interface MainScreenFigures {
  readonly draws: number;
  readonly engine: number;
  /** Plain PixiJS with the same picture, its figures moving too. */
  readonly bare: number;
}

const FRAME = 1 / 60;
const SHORT = { rounds: 12, races: 5 } as const;
const PATIENCE = 2000;

/** Five for each side; most of them move. */
const TEN: ReadonlyMap<number, string | undefined> = new Map<number, string | undefined>([
  [Feature.PIGGY_BANK, undefined],
  [Event.THREE_GIFT_PACK_ONE, 'icon_three_1062'],
  [Event.LITTLE_SHOP, 'littlestall'],
  [Event.WEEK_LOOP_GIFT, 'weekbike'],
  [Feature.LEVEL_GIFT, undefined],
  [Event.SIGN_IN, undefined],
  [Feature.RETURNING, undefined],
  [Feature.MAIN_LINE_BP, undefined],
  [Feature.GROWTH_FUND, undefined],
  [Feature.WEEKLY_PASS, undefined],
]);

/** Called by `npm run bench` on the page of a game that shows its room. */
export async function measureMainScreen(): Promise<{ none: MainScreenFigures; ten: MainScreenFigures }> {
  const none = await measure(new Map());
  return { none, ten: await measure(TEN) };
}

async function measure(shown: ReadonlyMap<number, string | undefined>): Promise<MainScreenFigures> {
  const { host } = engine;
  if (!(host instanceof WebHost)) throw new Error('The main screen is measured in a browser.');
  await show(shown);
  const { renderer } = host;
  const step = () => {
    renderer.invalidate();
    engine.step(FRAME);
  };
  const draws = countDraws(renderer.pixi.gl, step);
  const view = engine.root.view as Container;
  const world = view.parent as Container;
  const bare = new Container({ position: world.position, scale: world.scale });
  bare.addChild(barePicture(view));
  const drawBare = () => {
    stepFigures(bare, FRAME);
    renderer.pixi.render({ container: bare });
  };
  const [own = 0, plain = 0] = await withoutPainting(host.canvas, async () => race([step, drawBare], SHORT));
  bare.destroy({ children: true });
  return { draws, engine: own, bare: plain };
}

/** These entrances and no others. */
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
  // Pictures and figures come from the network.
  await new Promise((done) => setTimeout(done, PATIENCE));
}
