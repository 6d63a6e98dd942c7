import type { Message } from '@bufbuild/protobuf';

/** A part of the save as an object that the game can change. It is converted to a message to be stored, and back. */
export interface ISerializationModel<M extends Message = Message> {
  /** Creates the message to store. */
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
  /** Called when another save replaces this one. */
  leave?(): void;
}
