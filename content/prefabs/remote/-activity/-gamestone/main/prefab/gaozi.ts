import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { lookUp } from '../../../../../kit/cells';

const figure = (name: string) =>
  node(name, {}, [part(Skeleton, { data: asset('spine', `remote/-activity/-gamestone/main/spine/${name}`) })]);
const children = [figure('ss'), figure('CZ')];

/** The animation of a pickaxe that breaks a block. */
export default node('gaozi', {}, [lookUp(children)], children);
