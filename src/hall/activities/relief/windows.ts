import './UiActSubsidy.ts';
import './uiActSubsidy_bgbjg.ts';
import './uiactpicture_subsidy.ts';
