/*
 * Tests the card view on its real prefab, and the flight of cards into the album. Each test starts
 * with a fresh event, controller and view. The helpers read the state of the nodes instead of the
 * view's fields, so they check what the player would see.
 */
import { beforeEach, expect, it } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import pocket from '#content/prefabs/remote/-card/singlecard/album_pocket';
import template from '#content/prefabs/remote/-card/singlecard/single_card_view';
import { Label } from '#engine/components/Label';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { CardController } from '../CardController';
import { SingleCardViewPrefabPath } from '../CardDefine';
import '../UserCardDataModel';
import { loadAlbumPrefab, moveIntoAlbum } from './moveIntoAlbum';
import { SingleCardView } from './SingleCardView';

const [ONE_STAR, THREE_STARS, FIVE_STARS] = ['1322101', '1322109', '1322509'];
let event: OpenEvent<CardController>;
let cards: CardController;
let view: SingleCardView;

beforeEach(async () => {
  event = openEvent(CardController);
  cards = event.rules;
  event.stage.prefab(SingleCardViewPrefabPath, template);
  // The prefab must be registered on the stage first, because this load asks for the same path.
  const prefab = await event.stage.entry.getManager(AssetsManager)?.loadPrefabAsync(SingleCardViewPrefabPath);
  view = new SingleCardView();
  view.bindNode(instantiate(prefab ?? expect.fail()));
});

/**
 * expect.fail throws, so a wrong id stops the test here with its name.
 */
const card = (id: string) => cards.getCardData(id) ?? expect.fail(`no card ${id}`);
const isShown = (name: 'card_bottom_cover' | 'new_tag' | 'tag_count' | 'tag_match') =>
  view.getNodeWithName(name)?.active;
/**
 * Counts active children only, because surplus stars are hidden and not removed.
 */
const moons = () => view.getNodeWithName('moon_container')?.children.filter(({ active }) => active).length;

it('shows stars and rarity of a card, even if another card was shown before', () => {
  // Five stars come first, so the single star that follows proves that four are hidden; three
  // stars then prove that hidden ones return.
  for (const id of [FIVE_STARS, ONE_STAR, THREE_STARS]) {
    const shown = card(id);
    view.setData(shown);
    expect([moons(), isShown('card_bottom_cover'), isShown('tag_match')]).toEqual([
      shown.level,
      id === FIVE_STARS,
      true,
    ]);
  }
  view.setData(undefined);
  expect([view.boundNode.active, moons()]).toEqual([false, 0]);
  view.setData(card(FIVE_STARS));
  expect([view.boundNode.active, moons()]).toEqual([true, 5]);
});

it('shows a "new" tag on new cards, and the number of copies after the energy was claimed', () => {
  const shown = card(ONE_STAR);
  const tags = () => {
    // Changing the record does not redraw the view, so each check sets the card again.
    view.setData(shown);
    return [isShown('new_tag'), isShown('tag_count'), view.getComponentWithName('count', Label)?.text];
  };
  shown.addCount();
  expect(tags()).toEqual([true, false, '1']);
  shown.addCount();
  expect(tags()).toEqual([false, false, '2']);
  // The count is 1 again, yet the "new" tag stays away: a card whose energy was claimed no longer
  // passes isUnlocked.
  shown.read({ state: 2, count: 1 });
  expect(tags()).toEqual([false, true, '1']);
  view.doNotShowTags();
  // The text is still '1', because hiding the tags only deactivates nodes.
  expect(tags()).toEqual([false, false, '1']);
});

it('moves new cards into one album, and removes all nodes afterwards', async () => {
  event.stage.prefab('remote/-card/singlecard/album_pocket', pocket);
  await loadAlbumPrefab();
  const layer = event.stage.entry.viewContainerForLayer(ViewLayer.Top);
  const names = () => layer.children.map(({ name }) => name).sort();
  // Neither call is awaited, so both flights overlap and have to share one album.
  for (const id of [ONE_STAR, FIVE_STARS]) void moveIntoAlbum(card(id), { x: 300, y: 700 }, 1);
  // A flight takes 0.55 seconds, so both cards are still on their way.
  await event.stage.seconds(0.3);
  expect(names()).toEqual(['album_pocket', 'single_card_view', 'single_card_view']);
  // Covers the remaining 0.25 seconds of flight and the 0.67 seconds in which the album closes.
  await event.stage.seconds(2);
  expect(names()).toEqual([]);
});
