import { DanManager } from './DanManager.ts';

export const createDan = () => ({ danManager: new DanManager() });
