import { Entry } from '#framework/Entry';
import { registerLocation } from '#guide/registerLocation';

/* Registers the close button of the collection book, so that tutorials can point at it. */

registerLocation('HideAtlasView', () => Entry.getController('AtlasViewController')?.getCloseBtnRect());
