import { startClient } from './start'

void startClient()
