/*
 * Checks at which minutes of simulated play the popup for the packs becomes due. The test sets up
 * the prefabs and controllers, announces two events, and moves the clock forward minute by minute.
 * Whenever the popup is due, it notes the minute, opens the packs and hides them again, so that
 * the next wait begins.
 */
import { expect, test } from 'vitest';
import { popupByName } from '#activity/popups/Popup';
import packsView from '#content/prefabs/remote/-activity/-midautumn/giftpackage/prefab/mid_atum_package_view';
import goods from '#content/prefabs/remote/-views/giftpack/parts/gift_box_goods';
import info from '#content/prefabs/remote/-views/giftpack/parts/pop_info_window';
import type { BaseController } from '#framework/classes/BaseController';
import { BaseManager } from '#framework/classes/BaseManager';
import { classByName, type NewClass, registerClass } from '#framework/classes/registry';
import { TickManager } from '#framework/time/TickManager';
import '#framework/views/ViewAnimators';
import { EnActivityType as Event } from '#schema/pb';
import type { EventPackViewController } from '#store/eventPacks/EventPackViewController';
import { GiftPackController } from '#store/packs/GiftPackController';
import { DAY, MONDAY, OfferStage } from '#store/testing/OfferStage';
import { MidAutumnController } from '../midautumn/MidAutumnController';
import './register';

const MINUTE = 60;

@registerClass('TabBarManager')
class Tabs extends BaseManager {
  readonly isInMainModule = true;
}

test('offers the packs after 9, 27 and 54 minutes of play, and three times on the next day, too', async () => {
  const game = new OfferStage();
  const { stage } = game;
  stage.entry.addManager(Tabs);
  stage.prefab('remote/-views/giftpack/parts/gift_box_goods', goods);
  stage.prefab('remote/-views/giftpack/parts/pop_info_window', info);
  stage.prefab('remote/-activity/-midautumn/giftpackage/prefab/mid_atum_package_view', packsView);
  new TickManager().onGameStart();
  const bring = (name: string) => stage.controller(classByName(name) as NewClass<BaseController>);
  stage.controller(GiftPackController);
  stage.controller(MidAutumnController);
  bring('MidAtumPackageController');
  const window = bring('MidAtumPackageViewController') as EventPackViewController;
  const popup = popupByName('MidAutumnPackageOpenTask') ?? expect.fail();
  // No event has been announced yet, so there is nothing to offer.
  expect(popup.isDue()).toBe(false);
  const runs = { from: MONDAY, days: 3 };
  game.announce(
    { ...runs, type: Event.ACTIVITY_TYPE_MIDATUM, id: 35 },
    { ...runs, type: Event.ACTIVITY_TYPE_WHITE_DAT, id: 56 },
  );
  const offers: number[] = [];
  const play = async (from: number) => {
    // Two hours are longer than the three waits together, so a fourth offer on the same day would
    // show up, too.
    for (let minute = from; minute < from + 120; minute++) {
      game.goTo(minute * MINUTE);
      if (!popup.isDue() || !('open' in popup)) continue;
      offers.push(minute - from);
      popup.open?.(() => {});
      await stage.seconds(1);
      expect(window.isViewVisible).toBe(true);
      window.hideView();
      await stage.seconds(1);
    }
  };
  await play(0);
  // The waits are 540 seconds times 1, 2 and 3, each counted from the last showing: 9, then 9 + 18
  // = 27, then 27 + 27 = 54.
  expect(offers).toEqual([9, 27, 54]);
  await play(DAY / MINUTE);
  // The count starts again on the new day, so the first wait is 9 minutes. These have long passed
  // since minute 54 of the day before, so the first offer comes at once, and the others follow
  // after 18 and 27 minutes.
  expect(offers.slice(3)).toEqual([0, 18, 45]);
});
