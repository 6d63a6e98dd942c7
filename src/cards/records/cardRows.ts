import { MainCardGroupModel, MaincardModel, SeasonCardGroupModel, SeasoncardModel } from '#config/generated/models';

/** A card of the main line or of a season. */
export const cardRow = (id: string): MaincardModel | SeasoncardModel | undefined =>
  MaincardModel.getModelById(id) ?? SeasoncardModel.getModelById(id);

export const groupRow = (id: string): MainCardGroupModel | SeasonCardGroupModel | undefined =>
  MainCardGroupModel.getModelById(id) ?? SeasonCardGroupModel.getModelById(id);

/** Albums are saved in the order in which their cards were added to the game. */
export const byCardId = (a: { readonly id: string }, b: { readonly id: string }): number => Number(a.id) - Number(b.id);
