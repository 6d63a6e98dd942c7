import { BoardThemeModel } from '#config/generated/models';
import { ThemeType } from '../theme/ThemeType';

/** Returns the text key of a character's name, such as "npc_2" for "NPC2". Returns "" if the character has no name. */
export const nameKeyOf = (npcName: string): string =>
  BoardThemeModel.modelsArray.find((row) => row.themeType === ThemeType.NPC && row.themePicture === npcName)
    ?.themeName ?? '';
