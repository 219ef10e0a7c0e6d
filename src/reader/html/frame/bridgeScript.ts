import { hexToRgbChannels } from '@/ui/theme/colors'
import { noteColorKeys, noteColors } from '../../state/noteColors'
import agentScript from '../agent/htmlFrameAgent.ts?frame-script'
import shimScript from '../agent/htmlStorageShim.ts?frame-script'
import type { AgentConfig, PageStorage, ShimConfig } from './frameProtocol'

const frameMarkColors = Object.fromEntries(
  noteColorKeys.map(key => {
    const line = noteColors[key].value
    return [key, { fill: `rgba(${hexToRgbChannels(line).replaceAll(' ', ', ')}, 0.4)`, line }]
  }),
) as AgentConfig['colors']

/** Stored values come from the page, so no "<" of theirs may reach the HTML parser and end the script. */
const literal = (config: AgentConfig | ShimConfig) => JSON.stringify(config).replaceAll('<', '\\u003c')

/** Returns the script that starts the agent in the frame. With `items`, it starts the storage shim first. */
export function bridgeScript(channel: string, items: PageStorage | null) {
  const link = { channel, parentOrigin: location.origin }
  const agent = `${agentScript}.HtmlFrameAgent(${literal({ ...link, colors: frameMarkColors })});`
  return items ? `${shimScript}.HtmlStorageShim(${literal({ ...link, items })});\n${agent}` : agent
}
