import { Entry } from '#framework/Entry';
import { registerLocation } from '#guide/registerLocation';

/* Registers the close button of the collection book, at which a tutorial points. */

registerLocation('HideAtlasView', () => Entry.getController('AtlasViewController')?.getCloseBtnRect());
