/*
 * Builds the dan service under the name that `hub` expects.
 */
import { DanManager } from './DanManager.ts';

export const createDanServices = () => ({ danManager: new DanManager() });
