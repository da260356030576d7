import './UiGameMatching.ts';
import './UiHallLoading.ts';
import './uigivingsuibei.ts';
import './uihalldoubletip.ts';
