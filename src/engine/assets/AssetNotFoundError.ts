/** Thrown if an asset does not exist. Another attempt to load it would fail, too. */
export class AssetNotFoundError extends Error {}
