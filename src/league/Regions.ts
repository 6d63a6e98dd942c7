import { RankRegionModel } from '#config/generated/models';

export interface City {
  readonly id: number;
  readonly name: string;
}

export interface Province extends City {
  /** The cities of the province. Empty for a province without cities in the table of regions, such as Beijing. */
  readonly cities: readonly City[];
}

/** Provinces and cities from the table of regions, in the order of its rows. */
export class Regions {
  readonly provinces: ReadonlyMap<number, Province>;
  private readonly cities: ReadonlyMap<number, City>;

  constructor(rows: readonly RankRegionModel[] = RankRegionModel.modelsArray) {
    const provinces = new Map<number, Province>();
    // If the first row of a province has no city, the province counts as one without cities.
    const provincesWithoutCities = new Set(
      rows.filter((row, i) => !row.cityNumber && isFirst(rows, i)).map((row) => row.provinceNumber),
    );
    for (const { provinceNumber: id, provinceName: name, cityNumber, cityName } of rows) {
      const known = provinces.get(id)?.cities ?? [];
      const city = cityNumber && !provincesWithoutCities.has(id) ? [{ id: cityNumber, name: cityName }] : [];
      provinces.set(id, { id, name, cities: [...known, ...city] });
    }
    this.provinces = provinces;
    this.cities = new Map([...provinces.values()].flatMap(({ cities }) => cities.map((city) => [city.id, city])));
  }

  nameOfProvince(id: number): string {
    return this.provinces.get(id)?.name ?? '';
  }

  nameOfCity(id: number): string {
    return this.cities.get(id)?.name ?? '';
  }
}

const isFirst = (rows: readonly RankRegionModel[], index: number): boolean =>
  rows.findIndex(({ provinceNumber }) => provinceNumber === rows[index]?.provinceNumber) === index;
