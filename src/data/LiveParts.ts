import type { Message } from '@bufbuild/protobuf';
import type { ISerializationModel } from './ISerializationModel';

export type ModelMaker<Owner> = (owner: Owner) => ISerializationModel;

/**
 * Stored messages and the live models that stand for them. A message sleeps as it was read until the feature that
 * understands it has brought its model; so nothing is lost while a feature is missing or not loaded yet.
 */
export class LiveParts<Owner> {
  private readonly models = new Map<string, ISerializationModel>();

  constructor(
    private readonly owner: Owner,
    private readonly makers: ReadonlyMap<string, ModelMaker<Owner>>,
    private readonly stored: Map<string, Message>,
    private readonly onModelCreated: (model: ISerializationModel) => void = () => {},
  ) {}

  /** The live model, woken now when it still sleeps; none without a feature that understands the part. */
  get(name: string): ISerializationModel | undefined {
    const live = this.models.get(name);
    if (live) return live;
    const model = this.makers.get(name)?.(this.owner).deserialization(this.stored.get(name));
    if (!model) return undefined;
    this.models.set(name, model);
    this.onModelCreated(model);
    return model;
  }

  /** Takes a stored message in place of what was there; the model is made anew. */
  replace(name: string, message: Message): void {
    this.models.delete(name);
    this.stored.set(name, message);
  }

  /** Lays a correction over the live model; a part that still sleeps takes it whole. */
  correct(name: string, message: Message): void {
    const model = this.get(name);
    if (model?.override) model.override(message);
    else this.replace(name, message);
  }

  /** All models make way for those of another save. */
  leave(): void {
    for (const model of this.models.values()) model.leave?.();
  }

  /** What is to be saved, with the fields that a newer game has written. */
  message(name: string): Message | undefined {
    const stored = this.stored.get(name);
    const live = this.models.get(name)?.serialization();
    if (live && stored?.$unknown) live.$unknown ??= stored.$unknown;
    return live ?? stored;
  }
}
