import type { Message } from '@bufbuild/protobuf';

/** The model of one part of the save: an object that the game can change. It is stored as a protobuf message. */
export interface ISerializationModel<M extends Message = Message> {
  serialization(): M;
  /** Reads the stored message. Keeps the default values if there is none. */
  deserialization(message: M | undefined): this;
  /** Applies changes that the server has made to this part. */
  override?(message: M): void;
  /**
   * Refills the producers of a board for the time in which the game was closed. Called after the model was created from
   * the save.
   */
  recoverProduceItemStore?(lastLoginTime: number): void;
  /** Called when another save is loaded, because this model is then no longer used. */
  leave?(): void;
}
