import { offerLine } from '../../../kit/remind';

export default offerLine.count();
