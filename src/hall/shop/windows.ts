import './PayCashDialog.ts';
import './uiSecondary.ts';
import './uiSecondary_new.ts';
import './uiShoppingMall.ts';
import './uiShoppingMallEx.ts';
