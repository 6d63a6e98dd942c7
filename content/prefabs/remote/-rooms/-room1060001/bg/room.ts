import { room } from '../../../../kit/room';

export default room('1060001', {
  window: { at: [-110, 110], ids: ['1070103', '1070104'], middle: [0, 160], price: [0, 160] },
  corner: { at: [222, -100], ids: ['1070107', '1070108'], middle: [0, 160], price: [-116, 300] },
  sofa: { at: [-120, -170], ids: ['1070101', '1070102'], middle: [0, 80], price: [0, 120] },
  floor: { at: [0, -330], ids: ['1070105', '1070106'], middle: [0, 40], price: [0, 40] },
});
