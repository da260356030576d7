/*
 * Registers the market's purchase and countdown sounds when it is imported.
 */
import { registerSounds } from '../../engine/sound/sounds.ts';

registerSounds({ 'audio_zzq://buy': 'ui-purchase', 'audio_zzq://tick': 'ui-countdown-tick' });
