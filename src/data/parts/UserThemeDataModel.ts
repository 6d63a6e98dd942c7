import { create } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import type { ISerializationModel } from '../models/ISerializationModel';

/** Part 18 of the save: the theme of the board, the unlocked themes, and the characters that can be customers. */
export class UserThemeDataModel implements ISerializationModel<pb.UserThemeData> {
  currentBoardTheme = '';
  unlockedBoardThemes: string[] = [];
  chosenNPCs: string[] = [];

  serialization(): pb.UserThemeData {
    return create(pb.UserThemeDataSchema, {
      boardTheme: this.currentBoardTheme,
      unlockBoard: [...this.unlockedBoardThemes],
      npcIds: [...this.chosenNPCs],
    });
  }

  deserialization(message: pb.UserThemeData | undefined): this {
    this.currentBoardTheme = message?.boardTheme ?? '';
    this.unlockedBoardThemes = [...(message?.unlockBoard ?? [])];
    this.chosenNPCs = [...(message?.npcIds ?? [])];
    return this;
  }
}
