/*
 * Lets the player pick a region in two dependent drop-down lists and passes the ids to a callback.
 * Choosing another province discards the city and refills the second list, and the confirm button
 * appears only once the choice is complete. The provinces are filled in once, on construction,
 * while the cities follow each choice.
 */
import { tween } from '#engine/Tween';
import { i18nManager } from '#framework/texts/i18nManager';
import type { BaseView } from '#framework/views/BaseView';
import { QXDropDown } from '#framework/widgets/QXDropDown';
import type { City, Regions } from './Regions';
import type { Choice } from './TabChoiceItem';

/**
 * Carries the region through the drop-down list, so that a tap returns the region itself and not
 * only its text.
 */
interface RegionOption<Region extends City = City> extends Choice {
  readonly region: Region;
}

const NOT_CHOSEN_TEXT = 'league_choose';

/** The panel on which the player chooses a province, and then a city if the province has any. */
export class RegionPicker {
  private province: City | undefined;
  private city: City | undefined;

  constructor(
    private readonly view: BaseView,
    private readonly regions: Regions,
    private readonly onConfirm: (provinceId: number, cityId: number) => void,
  ) {
    this.setupDropDown('province', ({ region }: RegionOption) => this.chooseProvince(region));
    this.setupDropDown('city', ({ region }: RegionOption) => this.chooseCity(region));
    view.addClickEventListenerByName('confirm', () => {
      // The city id is 0 for a province without cities. For other provinces the button stays
      // hidden until a city is chosen.
      if (this.province) this.onConfirm(this.province.id, this.city?.id ?? 0);
    });
    this.fill('province', [...regions.provinces.values()]);
  }

  /** Opens the panel with nothing selected. Does nothing if the panel is already open. */
  show(): void {
    // Without this check, a repeated call would discard what the player has already chosen.
    if (this.view.getNodeWithName('selectRegionPanel')?.active) return;
    // Must come before `clearCity`, which reads the province to decide on the text of the city
    // field.
    this.province = undefined;
    this.view.setText('province_name', i18nManager.getLabel(NOT_CHOSEN_TEXT));
    this.clearCity([]);
    this.view.setNodeActive('confirm', false);
    this.view.setNodeActive('selectRegionPanel', true);
  }

  hide(): void {
    for (const name of ['province', 'city']) this.dropDown(name)?.hideDropItems();
    this.view.setNodeActive('selectRegionPanel', false);
  }

  private chooseProvince(province: City): void {
    this.view.setText('province_name', province.name);
    // Tapping the same province again keeps the chosen city and the button.
    if (province.id === this.province?.id) return;
    this.province = province;
    const cities = this.regions.provinces.get(province.id)?.cities ?? [];
    this.clearCity(cities);
    // A province without cities is already a complete choice. Otherwise the button disappears
    // until `chooseCity` shows it again.
    this.showConfirm(cities.length === 0);
  }

  private chooseCity(city: City): void {
    this.view.setText('city_name', city.name);
    this.city = city;
    this.showConfirm(true);
  }

  /**
   * Forgets the city and offers the given ones. If a province is chosen but has no cities, the
   * city field repeats the province's name, because there is nothing left to choose.
   */
  private clearCity(cities: readonly City[]): void {
    this.city = undefined;
    this.view.setText(
      'city_name',
      this.province && !cities.length ? this.province.name : i18nManager.getLabel(NOT_CHOSEN_TEXT),
    );
    this.dropDown('city')?.hideDropItems();
    this.dropDown('city')?.setClickOpenStatus(cities.length > 0);
    this.fill('city', cities);
  }

  private showConfirm(isComplete: boolean): void {
    const button = this.view.getNodeWithName('confirm');
    // Keeps the animation from starting again when the player changes from one city to another.
    if (!button || button.active === isComplete) return;
    button.active = isComplete;
    if (!isComplete) return;
    // The button grows from nothing to full size in half a second, and `backOut` takes it slightly
    // past that size before it settles.
    button.scale = 0;
    tween(button).to(0.5, { scale: 1 }, { easing: 'backOut' }).start();
  }

  private dropDown(name: string): QXDropDown | undefined {
    return this.view.getComponentWithName(`${name}_dropdown`, QXDropDown);
  }

  private fill(name: string, regions: readonly City[]): void {
    const dropDown = this.dropDown(name);
    dropDown?.pushItemDatas(regions.map((region): RegionOption => ({ region, text: region.name })));
    // The selection belongs to the previous entries, so it is dropped with them.
    if (dropDown) dropDown.CurSelectedData = undefined;
  }

  /** Sets up the drop-down list of the provinces or of the cities. A tap on one of them closes the other. */
  private setupDropDown(name: string, choose: (option: RegionOption) => void): void {
    const own = this.dropDown(name);
    if (!own) return;
    own.onClick = () => {
      this.dropDown(name === 'city' ? 'province' : 'city')?.hideDropItems();
    };
    // The cast holds because `fill` puts nothing but `RegionOption` entries into these lists.
    own.ItemClickEvent = (option) => choose(option as RegionOption);
  }
}
