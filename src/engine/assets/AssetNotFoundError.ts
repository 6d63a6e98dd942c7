/** What was asked for exists nowhere: it will not come, however often somebody asks. */
export class AssetNotFoundError extends Error {}
