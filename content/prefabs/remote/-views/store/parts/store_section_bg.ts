import { shelf } from '../../../../kit/storeParts';

export default shelf(400);
