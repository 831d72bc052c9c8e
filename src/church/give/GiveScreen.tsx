import { View } from 'react-native';
import { Direct } from '#/church/give/Direct';
import { GiveOnline } from '#/church/give/GiveOnline';
import { MyGiving } from '#/church/give/MyGiving';
import { Form } from '#/core/Held';
import { Page } from '#/core/Page';

// Fields as wide as a desk's screen are hard to read.
const column = { alignSelf: 'center', width: '100%', maxWidth: 720, gap: 12 } as const;

/** The Give tab. */
export const GiveScreen = () => (
  <Page>
    <View style={column}>
      <Form>
        <GiveOnline />
      </Form>
      <Direct />
      <MyGiving />
    </View>
  </Page>
);
