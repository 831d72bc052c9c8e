import type { ReactNode } from 'react';
import { ScrollView, Text } from 'react-native';
import { Button, Card, Page, ui } from '#/core/kit';
import type { GoTo } from '#/core/navigation';

/** The home tab: for now the ways into what is there. */
export function HomeScreen({ goTo, header }: { goTo: GoTo; header: ReactNode }) {
  return (
    <ScrollView stickyHeaderIndices={[0]}>
      {header}
      <Page>
        <Card>
          <Text style={ui.strong}>Read the Bible</Text>
          <Text style={ui.mute}>Nine versions, word study and your own marks.</Text>
          <Button title="Open the Bible" onPress={() => goTo('bible')} />
        </Card>
        <Card>
          <Text style={ui.strong}>Talk with the church family</Text>
          <Text style={ui.mute}>Messages, pictures and voice notes.</Text>
          <Button title="Open the chat" onPress={() => goTo('chat')} />
        </Card>
      </Page>
    </ScrollView>
  );
}
