import { signIn } from '../../../kit/signIn';

export default signIn('sign_in_view');
