import { PlayerManager } from '#data/PlayerManager';
import { UserResDataModel } from '#data/parts/UserResDataModel';
import { ResourceType } from '#framework/constants/ResourceDefine';

export type Amounts = Readonly<Record<string, number>>;

/** Gained and spent amounts of each resource, by its name. */
export interface ResourceTotals {
  readonly gained: Amounts;
  readonly spent: Amounts;
  /** Amounts that were added without a source. The server's ledger does not list them. */
  readonly unlogged: Amounts;
}

const RESOURCE_TYPES = Object.values(ResourceType).filter((type) => typeof type === 'number');

/**
 * Counts how much of each resource the game adds and takes. Create the counter before the game starts, because the
 * start already refills energy.
 */
export class ResourceCounter implements ResourceTotals {
  readonly gained: Record<string, number>;
  readonly spent: Record<string, number>;
  readonly unlogged: Record<string, number>;

  /** `earlier` contains the totals of earlier pages that were not checked yet. This counter continues with them. */
  constructor(earlier?: ResourceTotals) {
    this.gained = { ...earlier?.gained };
    this.spent = { ...earlier?.spent };
    this.unlogged = { ...earlier?.unlogged };
    const { gained, spent, unlogged } = this;
    const add = (list: Record<string, number>, type: ResourceType, amount: number) => {
      list[nameOf(type)] = (list[nameOf(type)] ?? 0) + amount;
    };
    const { addResource, minusResource, onPowerRecover } = UserResDataModel.prototype;
    Object.assign(UserResDataModel.prototype, {
      addResource(this: UserResDataModel, ...change: Parameters<typeof addResource>) {
        add(gained, change[0], Math.abs(change[1]));
        const source = typeof change[2] === 'number' ? change[2] : change[2]?.getType;
        if (!source) add(unlogged, change[0], Math.abs(change[1]));
        addResource.apply(this, change);
      },
      minusResource(this: UserResDataModel, ...change: Parameters<typeof minusResource>) {
        const isFree = change[0] === ResourceType.Power && this.hasInfinitePower;
        const isSpent = minusResource.apply(this, change);
        if (isSpent && !isFree) add(spent, change[0], Math.abs(change[1]));
        return isSpent;
      },
      onPowerRecover(this: UserResDataModel, ...change: Parameters<typeof onPowerRecover>) {
        add(gained, change[0], change[2] - this.getResourceByType(change[0]));
        onPowerRecover.apply(this, change);
      },
    });
  }

  copy(): ResourceTotals {
    const { gained, spent, unlogged } = this;
    return { gained: { ...gained }, spent: { ...spent }, unlogged: { ...unlogged } };
  }

  /** Returns how much of each resource the player has now. */
  static readSave(): Amounts {
    const save = PlayerManager.instance?.userData;
    return Object.fromEntries(RESOURCE_TYPES.map((type) => [nameOf(type), save?.resData.getResourceByType(type) ?? 0]));
  }

  /**
   * Returns a line for each resource whose amount can't be explained by the previous amount, gains, grants of the
   * server, and costs.
   */
  findDifferences(before: Amounts, granted: Amounts): string[] {
    return Object.entries(ResourceCounter.readSave()).flatMap(([name, now]) => {
      const terms = [before, this.gained, granted, this.spent].map((list) => list[name] ?? 0);
      const [had = 0, gained = 0, given = 0, spent = 0] = terms;
      const isRight = Math.abs(had + gained + given - spent - now) < 0.001;
      return isRight ? [] : [`${name}: ${had} + ${gained} + ${given} granted - ${spent} is not ${now}`];
    });
  }
}

const nameOf = (type: ResourceType): string => ResourceType[type] ?? String(type);
