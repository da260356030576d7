import { flowData } from '../../table/flow/flowData.ts';
import { RED } from '../net/moves.ts';

export class battleData extends flowData {
  override readonly wild = [RED];
  override readonly isServerTimed = true;
}
