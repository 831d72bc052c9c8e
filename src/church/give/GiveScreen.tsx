import { Direct } from '#/church/give/Direct';
import { GiveOnline } from '#/church/give/GiveOnline';
import { MyGiving } from '#/church/give/MyGiving';
import { Page } from '#/core/kit';

/** The Give tab. */
export const GiveScreen = () => (
  <Page>
    <GiveOnline />
    <Direct />
    <MyGiving />
  </Page>
);
