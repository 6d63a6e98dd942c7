import { MainCardGroupModel, MaincardModel, SeasonCardGroupModel, SeasoncardModel } from '#config/generated/models';

export const cardRow = (id: string): MaincardModel | SeasoncardModel | undefined =>
  MaincardModel.getModelById(id) ?? SeasoncardModel.getModelById(id);

export const groupRow = (id: string): MainCardGroupModel | SeasonCardGroupModel | undefined =>
  MainCardGroupModel.getModelById(id) ?? SeasonCardGroupModel.getModelById(id);

/**
 * Sorts cards and groups by id. The save stores the cards of a group in this order without ids, so new cards need
 * higher ids.
 */
export const byCardId = (a: { readonly id: string }, b: { readonly id: string }): number => Number(a.id) - Number(b.id);
