import { PowerRelationshipModel } from '#config/generated/models';

interface Purse {
  exchangeId: string;
  powerConsume: number;
}

/**
 * Energy spent at home becomes power for the kitchen, tier by tier: the next one asks for more and pays more, and behind
 * the last one the exchange goes on where the table says.
 */
export class PowerExchange {
  constructor(private readonly record: () => Purse | undefined) {}

  /** What fills now. The tables may have changed since it was begun. */
  get tier(): PowerRelationshipModel | undefined {
    const id = this.record()?.exchangeId;
    return id ? (this.tiers.find((tier) => tier.id === id) ?? this.tiers[0]) : undefined;
  }

  begin(): void {
    const record = this.record();
    if (record) record.exchangeId ||= this.tiers[0]?.id ?? '';
  }

  /** Gives the tiers that are full now; what is left counts for the next one. */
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
