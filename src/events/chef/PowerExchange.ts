import { PowerRelationshipModel } from '#config/generated/models';

interface ExchangeRecord {
  exchangeId: string;
  powerConsume: number;
}

/**
 * Exchanges spent energy for power of the kitchen, tier by tier. Each tier needs more energy than the one before. After
 * the last one, the exchange continues with the tier for which the table has `cycleOrNot` = 1.
 */
export class PowerExchange {
  constructor(private readonly record: () => ExchangeRecord | undefined) {}

  /** The tier that is being filled. If the tables no longer have the saved tier, this is the first one. */
  get tier(): PowerRelationshipModel | undefined {
    const id = this.record()?.exchangeId;
    return id ? (this.tiers.find((tier) => tier.id === id) ?? this.tiers[0]) : undefined;
  }

  begin(): void {
    const record = this.record();
    if (record) record.exchangeId ||= this.tiers[0]?.id ?? '';
  }

  /** Adds spent energy and returns the tiers that are now full. The rest of the energy counts for the next tier. */
  spend(energy: number): readonly PowerRelationshipModel[] {
    const record = this.record();
    if (!record) return [];
    record.powerConsume += energy;
    const full: PowerRelationshipModel[] = [];
    for (let { tier } = this; tier && record.powerConsume >= tier.mainBoardPower; tier = this.tier) {
      record.powerConsume -= tier.mainBoardPower;
      record.exchangeId = this.tierAfter(tier)?.id ?? '';
      full.push(tier);
    }
    return full;
  }

  private tierAfter({ mainBoardPower }: PowerRelationshipModel): PowerRelationshipModel | undefined {
    const { tiers } = this;
    return (
      tiers.find((tier) => tier.mainBoardPower > mainBoardPower) ?? tiers.find(({ cycleOrNot }) => cycleOrNot === 1)
    );
  }

  private get tiers(): readonly PowerRelationshipModel[] {
    return PowerRelationshipModel.modelsArray
      .filter(({ mainBoardPower }) => mainBoardPower > 0)
      .sort((a, b) => a.mainBoardPower - b.mainBoardPower);
  }
}
