import { milestone } from '../../../../kit/invitation';

export default milestone.text();
