import { Entry } from '#framework/Entry';
import { registerLocation } from '#guide/registerLocation';

/* What guides can say about the collection book. */

registerLocation('HideAtlasView', () => Entry.getController('AtlasViewController')?.getCloseBtnRect());
