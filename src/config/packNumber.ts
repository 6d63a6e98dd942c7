import { PackModel } from './generated/models';

/** A tuning number of the table "packs". */
export const packNumber = (id: string, usual = 0): number => PackModel.getModelById(id)?.unlockprice ?? usual;
