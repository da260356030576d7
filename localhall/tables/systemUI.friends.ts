/*
 * Maps id 71 to the window for creating a friends' room.
 */
import type { TableRows } from '../resources.ts';

export const systemUI: TableRows<'systemUI'>['rows'] = [{ id: 71, uiName: 'UiBfCreate', args: [], des: '创建好友房' }];
