import { bankWindow } from '../../../../kit/bankTask';

export default bankWindow('bank_floating_window');
