/*
 * Registers a guide, two locations and three steps as a side effect of the import. The first step
 * walks the player to the open drawer, the second closes that drawer before it begins, and the
 * last saves the theme and switches to the board. The steps share no variables: each looks up its
 * controllers when it runs, and its awaits keep the view changes in order.
 */
import { TabStage } from '#common/tabs/TabStage';
import { EventName, GameModule } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import { hideAndWait } from '#framework/views/hideAndWait';
import { isNew } from '#guide/conditions';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';
import { runUntilEvent } from '#guide/runUntilEvent';

/* Opens the drawer, which has the button for the themes. */

async function openDrawer(): Promise<void> {
  await hideAndWait(Entry.getControllerByName('MyCupsViewController', BaseViewController));
  const tabs = Entry.getManager('TabBarManager')?.currentTabViewController;
  if (!tabs?.isInTabBarStage(TabStage.Room)) {
    await runUntilEvent(
      EventName.TAB_BAR_VIEW_FOCUS_CHANGED,
      () => tabs?.selectTabBarItemAtStage(TabStage.Room, true),
      Boolean,
    );
  }
  const main = Entry.getController('MainViewController');
  // showView reports through a callback, so a promise wraps it. Without a main controller the
  // promise resolves at once instead of waiting for a callback that cannot come.
  await new Promise<void>((shown) => (main ? main.showView(undefined, () => shown()) : shown()));
  await runUntilEvent(EventName.DRAWER_VIEW_OPEN, () => main?.openDrawer());
  await delayPromise(0.1);
}

async function save(): Promise<void> {
  const name = 'SaveBoardThemeAction';
  const page = Entry.getManager('GuideManager')?.getGuideDelegate(name);
  // Without a delegate for this action the step ends here: nothing is saved and the tab stays.
  if (!page) return;
  await page.execute(name);
  await Entry.getManager('TabBarManager')?.switchBetween(GameModule.Cup, GameModule.Main, '', TabStage.Board);
}

registerGuide('ThemeChecker', '210052', isNew);
registerLocation('BoardTheme');
registerLocation('SaveBoardTheme');
registerStep('OpenDrawer', openDrawer, { acceptsAnyTouch: true });
registerStep('SelectBoardTheme', undefined, {
  // Closes the drawer that the step before has opened.
  prepare: async () => Entry.getController('MainViewController')?.closeDrawer(),
});
registerStep('SaveBoardTheme', save);
