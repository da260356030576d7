import './UiGameMatching.ts';
import './UiHallLoading.ts';
import './uihalldoubletip.ts';
