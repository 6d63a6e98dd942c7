import { decorateAvatar } from '../../../../kit/profile';

export default decorateAvatar();
