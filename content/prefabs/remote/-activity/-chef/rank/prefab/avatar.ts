import { avatar } from '../../../../../kit/people';

export default avatar('avatar', 78);
