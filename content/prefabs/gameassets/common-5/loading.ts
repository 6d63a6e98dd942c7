import { node, part } from '#engine/prefab/builder';
import { Loading } from '#framework/views/Loading';
import { sprite } from '../../kit/picture';

export default node('loading', {}, [sprite('loading'), part(Loading)]);
