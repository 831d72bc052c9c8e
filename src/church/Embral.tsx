import { Text } from 'react-native';
import { EMBRAL } from '#/core/church';
import { Card, Empty, useUi } from '#/core/kit';

export function Embral() {
  const ui = useUi();
  if (!EMBRAL) return <Empty title="Embral" text="Embral details will appear here soon." />;
  return (
    <Card>
      <Text style={ui.strong}>{EMBRAL.title}</Text>
      <Text style={ui.body}>{EMBRAL.about}</Text>
    </Card>
  );
}
