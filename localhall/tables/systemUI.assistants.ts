/*
 * Maps the exported id 241 to the assistants' window, without arguments.
 */
import type { TableRows } from '../resources.ts';

export const ASSISTANT = 241;

export const systemUI: TableRows<'systemUI'>['rows'] = [
  { id: ASSISTANT, uiName: 'UiAssistantMain', args: [], des: '助理' },
];
