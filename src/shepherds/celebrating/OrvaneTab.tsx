import { Celebrating } from '#/shepherds/celebrating/Celebrating';
import { TabPage } from '#/shepherds/kit/TabPage';

/** What the church sees, as a tab of the leaders' administration. */
export const OrvaneTab = () => (
  <TabPage>
    <Celebrating />
  </TabPage>
);
