import { Nothing, Panel } from '#/shepherds/kit/pieces';
import { TabPage } from '#/shepherds/kit/TabPage';

/** Stands in for a page that this version doesn't have. */
export const Later = () => (
  <TabPage>
    <Panel>
      <Nothing title="Coming soon" text="We’re still building this part of the app." />
    </Panel>
  </TabPage>
);
