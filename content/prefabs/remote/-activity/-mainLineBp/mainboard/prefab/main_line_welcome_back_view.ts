import { welcomeBack } from '../../../../../kit/newDay';

export default welcomeBack('main_line_welcome_back_view');
